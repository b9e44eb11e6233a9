using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tracking;

/// <summary>Stores the count in a document of the account, which the cloud deletes a month after the last level.</summary>
public sealed class UserJourney : IUserJourney
{
    static readonly TimeSpan lifetime = TimeSpan.FromDays(30);

    /// <summary>If the player refused consent while signed out, the count is deleted as soon as they sign in.</summary>
    public UserJourney() => SocialListener.I.OnLoggedIn += success =>
    {
        if (success && IConsent.ForbidsAnalytics) Forget();
    };

    public void OnLevelEnd(int level, float minSeconds, Action<bool, int?> callback)
    {
        if (IConsent.ForbidsAnalytics || !FirebaseManager.IsInitialized || LoginManager.CurrentUser?.Id is not { } id) return;
        var (isAccepted, count) = (false, 0);
        Game.Current.Get<ICloud>().Documents.Transact(GetPath(id), journey =>
        {
            var now = Game.Current.Time.GetUtcNow();
            var before = journey.Fields.GetFields("data");
            var last = before?.GetTimestamp("lastUpdated");
            isAccepted = last is null || (now - last.Value.Time).TotalSeconds >= minSeconds;
            count = last is null ? level : (int)Math.Min(level, before!.GetLong("levelCount") + (isAccepted ? 1 : 0));
            return new()
            {
                ["uid"] = id,
                ["data"] = new Fields { ["currentLevel"] = (long)level, ["levelCount"] = (long)count, ["lastUpdated"] = Marker.Now },
                ["ttl"] = Timestamp.From(now + lifetime),
            };
        }, written =>
        {
            if (!written.Succeeded) Log.Warn($"SetDataWithTransaction encountered an error: {written.Error}");
            callback(written.Succeeded && isAccepted, written.Succeeded ? count : null);
        });
    }

    public void Forget()
    {
        if (LoginManager.CurrentUser?.Id is { } id) Game.Current.Get<ICloud>().Documents.Delete(GetPath(id), _ => { });
    }

    static string GetPath(string id) => $"{Collection.UserJourneys}/{id}";
}
