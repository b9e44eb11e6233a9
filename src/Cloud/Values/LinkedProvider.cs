namespace Trillium.Cloud;

/// <summary>A person at a sign-in provider to whom an account belongs.</summary>
public sealed record LinkedProvider(string ProviderId, string UserId, string DisplayName, string Email);
