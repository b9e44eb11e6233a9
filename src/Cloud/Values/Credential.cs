namespace Trillium.Cloud;

/// <summary>An identity at a sign-in provider, with the private key that proves it.</summary>
/// <param name="Token">The user's private key. It signs the cloud's challenge and never leaves the device.</param>
/// <param name="Nonce">Not used.</param>
public sealed record Credential(string ProviderId, string Token, string? Nonce = null);
