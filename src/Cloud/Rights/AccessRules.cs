namespace Trillium.Cloud;

/// <summary>Every collection that clients know, with its rule. Of all others they see nothing.</summary>
static class Rights
{
    static readonly Dictionary<string, Rule> rules = new()
    {
        [Collections.User] = new UserRule(),
        [Collections.Journey] = new JourneyRule(),
        [Collections.Board] = new(),
        [Collections.History] = new(),
        [Collections.Guild] = new(),
        [Collections.Application] = new RequestRule(),
        [Collections.Invitation] = new RequestRule(),
        [Collections.Mail] = new MailRule(),
        [Collections.Chat] = new ChatRule(),
    };

    public static Rule Of(string collection) => rules.GetValueOrDefault(collection)
        ?? (Collections.IsTopItems(collection) ? rules[Collections.History] : throw new Refusal("There is no such collection"));
}
