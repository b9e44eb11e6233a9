namespace Trillium.Cloud;

/// <summary>Proof of identity from a sign-in provider.</summary>
/// <param name="Token">The user's private key, as <see cref="DeviceKey.PrivateKey"/> returns it. It signs the cloud's challenge and never leaves the
/// device.</param>
/// <param name="Nonce">A value from the request that the provider repeats in its proof; null for providers that do not.</param>
public sealed record Credential(string ProviderId, string Token, string? Nonce = null);
