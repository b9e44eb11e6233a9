using System.Globalization;

namespace Trillium.Cloud;

/// <summary>Selects the chat messages of neighbours, each in the style of its speaker. Avoids repetitions within a team.</summary>
static class Speech
{
    /// <summary>Chooses a text for the situation and records the choice, to avoid repetitions. Null if there is none.</summary>
    public static string? ChooseText(ScheduledAction action, Caller speaker, string situation, string recipientId)
    {
        var voice = GetVoice(speaker);
        var candidates = TextResources.Read("chat").Index()
            .Where(line => line.Item[0] == situation && (line.Item[1] == "any" || line.Item[1] == voice)).ToList();
        if (candidates.Count == 0) return null;
        return ReplacePlaceholders(action, speaker,
            TextResources.Read("chat")[ChooseLeastRecent(action, "said", [.. candidates.Select(line => line.Index)])][2], recipientId);
    }

    /// <summary>Chooses the index of a text or conversation, preferably of one that the team has not seen recently, and records it.</summary>
    /// <param name="historyField">The field of the team's chat state that lists the earlier choices, the latest last.</param>
    public static int ChooseLeastRecent(ScheduledAction action, string historyField, IReadOnlyList<int> candidates)
    {
        var path = NeighbourSchedule.GetChatStatePath(action.Guild.Id);
        var history = action.Store.Read(path).Fields.GetList(historyField).OfType<long>().ToList();
        var leastRecent = candidates.Where(index => !history.Contains(index)).ToList();
        if (leastRecent.Count == 0) leastRecent = candidates.OrderBy(index => history.IndexOf(index)).Take((candidates.Count + 1) / 2).ToList();
        var chosen = leastRecent[action.Random.Next(leastRecent.Count)];
        history.Remove(chosen);
        action.Store.Merge(path, new() { [historyField] = history.Append(chosen).Select(index => (object?)index).ToList() });
        return chosen;
    }

    /// <summary>Returns the neighbour's style of speaking, such as "shy".</summary>
    public static string GetVoice(Caller speaker) => speaker.Store.Read(Neighbours.GetPath(speaker.Id)).Fields.GetString("voice");

    static string ReplacePlaceholders(ScheduledAction action, Caller speaker, string text, string recipientId)
    {
        string GetLevel(string id) => action.Store.Read(Leaderboards.GetPath(Leaderboards.Players, id)).Fields.GetLong("value")
            .ToString(CultureInfo.InvariantCulture);
        return text.Replace("{name}", TextSanitizer.GetShortName(action.CreateCaller(recipientId).User))
            .Replace("{team}", action.Guild.Fields.GetString("name"))
            .Replace("{level}", GetLevel(recipientId)).Replace("{own}", GetLevel(speaker.Id));
    }
}
