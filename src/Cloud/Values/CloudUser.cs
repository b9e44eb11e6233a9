namespace Trillium.Cloud;

/// <summary>The user of an account.</summary>
/// <param name="DisplayName">Name in the user's profile when the user signed in.</param>
/// <param name="Providers">Providers with which the user can sign in, in the order in which they were linked.</param>
public sealed record CloudUser(string Id, string DisplayName, string Email, IReadOnlyList<LinkedProvider> Providers);
