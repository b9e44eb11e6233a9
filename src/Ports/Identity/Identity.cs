namespace Trillium.Ports;

/// <summary>A person who has signed in with an identity provider. Subject is their id there. Secret is their private key, which must not be sent, or
/// a code from another device.</summary>
public sealed record Identity(string Subject, string Email, string Secret)
{
    /// <summary>The person's name; empty if the provider does not return it.</summary>
    public string Name { get; init; } = "";
}
