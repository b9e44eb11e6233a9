namespace Trillium.Ports;

/// <summary>A signed-in person: the provider's id, and a proof that the server can verify.</summary>
public sealed record Identity(string Subject, string Email, string Proof)
{
    /// <summary>The person's name; empty if the provider does not return it.</summary>
    public string Name { get; init; } = "";
}
