namespace Trillium.Cloud;

/// <summary>The signed-in user.</summary>
/// <param name="Providers">Identity providers that can sign in to the account, in the order in which they were linked.</param>
public sealed record CloudUser(string Id, string DisplayName, string Email, IReadOnlyList<LinkedProvider> Providers);
