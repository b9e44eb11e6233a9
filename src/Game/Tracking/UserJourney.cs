using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tracking;

/// <summary>Stores the number of won levels in a document of the account.</summary>
public sealed class UserJourney : IUserJourney
{
    static readonly TimeSpan lifetime = TimeSpan.FromDays(30);

    /// <summary>If consent was refused, deletes the count at each sign-in: the player may have refused while signed out.</summary>
    public UserJourney() => SocialListener.I.OnLoggedIn += success =>
    {
        if (success && IConsent.ForbidsAnalytics) Forget();
    };

    public void OnLevelEnd(int level, float minSeconds, Action<bool, int?> callback)
    {
        if (!IConsent.AllowsSending || !FirebaseManager.IsInitialized || LoginManager.CurrentUser?.Id is not { } id) return;
        var (isAccepted, count) = (false, 0);
        Game.Current.Get<ICloud>().Documents.Transact(GetPath(id), document =>
        {
            var now = Game.Current.Time.GetUtcNow();
            var oldData = document.Fields.GetFields("data");
            var lastWinTime = oldData?.GetTimestamp("lastUpdated");
            isAccepted = !Game.Current.Time.IsRecent(lastWinTime?.Time, TimeSpan.FromSeconds(minSeconds));
            count = lastWinTime is null ? level : (int)Math.Min(level, oldData!.GetLong("levelCount") + (isAccepted ? 1 : 0));
            return new()
            {
                ["uid"] = id,
                ["data"] = new Fields { ["currentLevel"] = (long)level, ["levelCount"] = (long)count, ["lastUpdated"] = Marker.Now },
                ["ttl"] = Timestamp.From(now + lifetime),
            };
        }, result =>
        {
            if (!result.Succeeded) Log.Warn($"SetDataWithTransaction encountered an error: {result.Error}");
            callback(result.Succeeded && isAccepted, result.Succeeded ? count : null);
        });
    }

    public void Forget()
    {
        if (LoginManager.CurrentUser?.Id is { } id) Game.Current.Get<ICloud>().Documents.Delete(GetPath(id), _ => { });
    }

    static string GetPath(string id) => $"{Collection.UserJourneys}/{id}";
}
