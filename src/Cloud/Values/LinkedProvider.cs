namespace Trillium.Cloud;

/// <summary>A sign-in provider with which the user can open the account, and the user's id there. The name and email are always empty.</summary>
public sealed record LinkedProvider(string ProviderId, string UserId, string DisplayName, string Email);
