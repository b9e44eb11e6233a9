using System.Globalization;

namespace Trillium.Cloud;

/// <summary>Finds the words for a neighbour: in the own voice, and none twice before all have been used.</summary>
static class Speech
{
    const int LongestName = 12;

    /// <summary>Null when nobody has written anything for this.</summary>
    public static string? Find(DuePlan plan, Caller speaker, string situation, string to)
    {
        var voice = VoiceOf(speaker);
        var fitting = Texts.Read("chat").Index().Where(line => line.Item[0] == situation && (line.Item[1] == "any" || line.Item[1] == voice))
            .ToList();
        if (fitting.Count == 0) return null;
        return Fill(plan, speaker, Texts.Read("chat")[Choose(plan, "said", [.. fitting.Select(line => line.Index)])][2], to);
    }

    /// <summary>One that the team has not heard yet; when it has heard them all, one of those that were longest ago.</summary>
    /// <param name="memory">The field in which the team remembers what it has heard, the latest last.</param>
    public static int Choose(DuePlan plan, string memory, IReadOnlyList<int> fitting)
    {
        var path = Plans.MemoryOf(plan.Guild.Id);
        var heard = plan.Store.Read(path).Fields.List(memory).OfType<long>().ToList();
        var fresh = fitting.Where(each => !heard.Contains(each)).ToList();
        if (fresh.Count == 0) fresh = fitting.OrderBy(each => heard.IndexOf(each)).Take((fitting.Count + 1) / 2).ToList();
        var chosen = fresh[plan.Random.Next(fresh.Count)];
        heard.Remove(chosen);
        plan.Store.Merge(path, new() { [memory] = heard.Append(chosen).Select(each => (object?)each).ToList() });
        return chosen;
    }

    public static string VoiceOf(Caller speaker) => speaker.Store.Read(Neighbours.PathOf(speaker.Id)).Fields.Text("voice");

    static string Fill(DuePlan plan, Caller speaker, string text, string to)
    {
        string LevelOf(string id) => plan.Store.Read(Ranks.PathOf(Boards.Players, id)).Fields.Whole("value").ToString(CultureInfo.InvariantCulture);
        return text.Replace("{name}", NameOf(plan.As(to).User)).Replace("{team}", plan.Guild.Fields.Text("name"))
            .Replace("{level}", LevelOf(to)).Replace("{own}", LevelOf(speaker.Id));
    }

    /// <summary>How a neighbour calls somebody.</summary>
    public static string NameOf(Fields user)
    {
        var first = user.Text("displayName").Split(' ')[0];
        return first.Length == 0 || !Words.FitsName(first) ? "neighbour" : first[..Math.Min(first.Length, LongestName)];
    }
}
