using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Social;
using Trillium.Sync;

namespace Trillium.SocialScreens;

/// <summary>Ranks players by their level.</summary>
public sealed class PlayerBoard() : ScoreBoard(Cloud.Leaderboards.Players)
{
    /// <summary>Whether the account has got another garden since the last report. The cloud then has to accept a lower level, too.</summary>
    static readonly Stored<bool> isGardenReplaced = new("SSVAReplaced", false, StorageScope.LocalProgress);

    public override string OwnId => SocialAccountData.UserID;

    /// <summary>Call this when the player has replaced the account's garden by that of this device, or that of this device by a less advanced
    /// one.</summary>
    public static void OnGardenReplaced() => isGardenReplaced.Value = true;

    protected override IEnumerator<Wait> FindScore(Action<int> callback)
    {
        callback(SocialAccountData.UserLevel);
        yield break;
    }

    /// <summary>Reads the account first, and sends nothing if this garden is outdated or was just replaced: the player may have given up its level on
    /// another device.</summary>
    protected override IEnumerator<Wait> SendValue(int value, Fields details, Action onSent)
    {
        if (CloudSave.IsEnabled)
        {
            var user = new Request<Document>(UserManager.I.LoadUser);
            yield return user;
            if (!user.Succeeded || CloudSave.IsOutdated || SocialAccountData.UserLevel != value) yield break;
        }
        yield return Wait.For(base.SendValue(value, details, onSent));
    }

    protected override Fields GetDetails() => new() { ["replaces"] = isGardenReplaced.Value };

    protected override void OnSent()
    {
        isGardenReplaced.Delete();
        // Servers from before January 2027 do not update the player's name and level in the team themselves.
        if (SocialAccountData.HasGuild)
            CloudFunctionManager.I.Call(CloudFunction.UpdateGuildMemberInfo, new() { ["level"] = (long)SocialAccountData.UserLevel }, _ => { });
    }

    protected override bool MustSend(int score, int lastSentScore) => score > lastSentScore;
}
