using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tracking;

/// <summary>Keeps the count in a document of the account, which the cloud forgets a month after the last level.</summary>
public sealed class UserJourney : IUserJourney
{
    static readonly TimeSpan life = TimeSpan.FromDays(30);

    /// <summary>Where nobody was signed in when the player said no, what another device has counted waits until somebody is.</summary>
    public UserJourney() => SocialListener.I.OnLoggedIn += success =>
    {
        if (success && IConsent.ForbidsNotes) Forget();
    };

    public void OnLevelEnd(int level, float leastSeconds, Action<bool, int?> answer)
    {
        if (IConsent.ForbidsNotes || !FirebaseManager.IsInitialized || LoginManager.CurrentUser?.Id is not { } id) return;
        var (isAccepted, count) = (false, 0);
        Game.Current.Get<ICloud>().Documents.Transact(PathOf(id), journey =>
        {
            var now = Game.Current.Time.GetUtcNow();
            var before = journey.Fields.GetFields("data");
            var last = before?.GetTimestamp("lastUpdated");
            isAccepted = last is null || (now - last.Value.Time).TotalSeconds >= leastSeconds;
            count = last is null ? level : (int)Math.Min(level, before!.GetLong("levelCount") + (isAccepted ? 1 : 0));
            return new()
            {
                ["uid"] = id,
                ["data"] = new Fields { ["currentLevel"] = (long)level, ["levelCount"] = (long)count, ["lastUpdated"] = Marker.Now },
                ["ttl"] = Timestamp.From(now + life),
            };
        }, written =>
        {
            if (!written.Succeeded) Log.Warn($"SetDataWithTransaction encountered an error: {written.Error}");
            answer(written.Succeeded && isAccepted, written.Succeeded ? count : null);
        });
    }

    public void Forget()
    {
        if (LoginManager.CurrentUser?.Id is { } id) Game.Current.Get<ICloud>().Documents.Delete(PathOf(id), _ => { });
    }

    static string PathOf(string id) => $"{Collection.UserJourneys}/{id}";
}
