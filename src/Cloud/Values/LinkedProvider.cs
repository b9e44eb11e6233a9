namespace Trillium.Cloud;

/// <summary>A user at an identity provider who can sign in to the account.</summary>
public sealed record LinkedProvider(string ProviderId, string UserId, string DisplayName, string Email);
