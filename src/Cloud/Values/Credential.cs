namespace Trillium.Cloud;

/// <summary>What a sign-in provider gave to prove who somebody is.</summary>
/// <param name="Token">The person's key, as <see cref="DeviceKey.Secret"/> tells it: it signs what the cloud asks and never leaves the
/// device.</param>
/// <param name="Nonce">For providers that answer a question asked before.</param>
public sealed record Credential(string ProviderId, string Token, string? Nonce = null);
