namespace Trillium.Ports;

/// <summary>Who signed in: the provider's own name for the person, and a proof that the back end can check.</summary>
public sealed record Identity(string Subject, string Email, string Proof)
{
    /// <summary>How the provider calls the person; empty where it does not tell.</summary>
    public string Name { get; init; } = "";
}
