using System.Globalization;

namespace Trillium.Cloud;

/// <summary>Selects what neighbours say: in their own style, and nothing twice before everything was said.</summary>
static class Speech
{
    const int MaxNameLength = 12;

    /// <summary>Returns null if there is no text for the situation.</summary>
    public static string? FindText(ScheduledAction action, Caller speaker, string situation, string to)
    {
        var voice = GetVoice(speaker);
        var candidates = TextResources.Read("chat").Index()
            .Where(line => line.Item[0] == situation && (line.Item[1] == "any" || line.Item[1] == voice)).ToList();
        if (candidates.Count == 0) return null;
        return ReplacePlaceholders(action, speaker,
            TextResources.Read("chat")[ChooseLeastRecent(action, "said", [.. candidates.Select(line => line.Index)])][2], to);
    }

    /// <summary>Returns a candidate that the team has not heard yet, otherwise one from the half that was heard longest ago.</summary>
    /// <param name="historyField">The field of the team's document that records what was heard, the latest last.</param>
    public static int ChooseLeastRecent(ScheduledAction action, string historyField, IReadOnlyList<int> candidates)
    {
        var path = NeighbourSchedule.GetChatStatePath(action.Guild.Id);
        var history = action.Store.Read(path).Fields.GetList(historyField).OfType<long>().ToList();
        var unused = candidates.Where(index => !history.Contains(index)).ToList();
        if (unused.Count == 0) unused = candidates.OrderBy(index => history.IndexOf(index)).Take((candidates.Count + 1) / 2).ToList();
        var chosen = unused[action.Random.Next(unused.Count)];
        history.Remove(chosen);
        action.Store.Merge(path, new() { [historyField] = history.Append(chosen).Select(index => (object?)index).ToList() });
        return chosen;
    }

    /// <summary>Returns the neighbour's style of speaking, for which the lists of texts have their own entries.</summary>
    public static string GetVoice(Caller speaker) => speaker.Store.Read(Neighbours.GetPath(speaker.Id)).Fields.GetString("voice");

    static string ReplacePlaceholders(ScheduledAction action, Caller speaker, string text, string to)
    {
        string GetLevel(string id) => action.Store.Read(Ranks.GetPath(Leaderboards.Players, id)).Fields.GetLong("value")
            .ToString(CultureInfo.InvariantCulture);
        return text.Replace("{name}", GetFirstName(action.CreateCaller(to).User)).Replace("{team}", action.Guild.Fields.GetString("name"))
            .Replace("{level}", GetLevel(to)).Replace("{own}", GetLevel(speaker.Id));
    }

    /// <summary>Returns the first name, by which neighbours address a player.</summary>
    public static string GetFirstName(Fields user)
    {
        var firstName = user.GetString("displayName").Split(' ')[0];
        return firstName.Length == 0 || !TextClassifier.IsAllowedName(firstName) ? "neighbour"
            : firstName[..Math.Min(firstName.Length, MaxNameLength)];
    }
}
