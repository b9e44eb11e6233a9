namespace Trillium.Ports;

/// <summary>A person who has signed in with an identity provider. Subject is their id there; Proof lets the cloud verify it.</summary>
public sealed record Identity(string Subject, string Email, string Proof)
{
    /// <summary>The person's name; empty if the provider does not return it.</summary>
    public string Name { get; init; } = "";
}
