using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>What it costs to found or to change a team. The coins are taken before the cloud is asked, and remembered until it is known what
/// came of it: whenever the game is closed or the line is cut, they are spent once or not at all.</summary>
static class TeamFee
{
    static readonly Stored<int> held = new("TeamFee", 0, Fate.Progress);
    static readonly Stored<string> former = new("TeamFee_Former", "", Fate.Progress);

    /// <summary>What a new team is marked with: the account may get another one from another device meanwhile.</summary>
    static readonly Stored<string> mark = new("TeamFee_Mark", "", Fate.Progress);

    /// <summary>It is not known yet whether these coins are spent.</summary>
    public static bool IsOpen => held.Value > 0;

    /// <param name="team">The one that is to change; null for a new one.</param>
    /// <param name="newMark">What the new one is marked with.</param>
    public static bool TryTake(int price, GuildInfo? team, string newMark = "")
    {
        if (!Stock.Coins.TryTake(price, "team")) return false;
        (held.Value, former.Value, mark.Value) = (price, LookOf(team), newMark);
        Storage.I.Save();
        return true;
    }

    /// <summary>The team itself tells whether they are spent, for an answer can be lost on its way.</summary>
    /// <param name="team">The player's team as the cloud has it now; null for none.</param>
    public static void Settle(GuildInfo? team)
    {
        if (!IsOpen) return;
        if (team is null || LookOf(team) == former.Value || (mark.Value.Length > 0 && !IsMarked(team, mark.Value)))
            Stock.Coins.Change(held.Value, "team");
        held.Delete();
        former.Delete();
        mark.Delete();
    }

    public static Fields Marked(Fields info, string mark) => info.Merge(new() { ["sharedData"] = new Fields { ["mark"] = mark } });

    public static bool IsMarked(GuildInfo team, string mark) => team.Document.Fields.GetFields("sharedData")?.GetString("mark") == mark;

    /// <summary>All that can be changed about a team.</summary>
    public static string LookOf(GuildInfo? team) => team is null ? "" : $"{team.BadgeId}/{team.LevelRequire}/{team.Description}";
}
