namespace Trillium.Cloud;

/// <summary>Who is signed in.</summary>
/// <param name="Providers">By what else than this device the account can be opened, in the order in which it was linked.</param>
public sealed record CloudUser(string Id, string DisplayName, string Email, IReadOnlyList<LinkedProvider> Providers);
