using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>The gifts that wait in the player's mail. Each is paid once, by whichever window of the account takes it out of the cloud, and also
/// where the game was closed before it heard that it had.</summary>
sealed class SocialMailManager
{
    const int LimitListen = 10;

    /// <summary>The player and the gift that is being taken out.</summary>
    static readonly Stored<string> underWay = new("SocialMail_Claim", "", Fate.Progress);

    readonly HashSet<string> claimed = [];
    readonly Queue<string> waiting = [];
    IReadOnlyList<MailMessage> mails = [];
    Routine? paying;

    public SocialMailManager()
    {
        MailListener.I.OnReloaded += found =>
        {
            mails = found;
            Changed?.Invoke();
        };
        SocialListener.I.OnLoggedIn += success =>
        {
            if (success) Listen();
        };
        SocialListener.I.OnLoggedOut += () =>
        {
            mails = [];
            Changed?.Invoke();
        };
        if (LoginManager.IsLoggedIn) Listen();
    }

    public static SocialMailManager I => Game.Current.Get(() => new SocialMailManager());

    /// <summary>Those that can still be claimed, the oldest first.</summary>
    public IReadOnlyList<MailMessage> Gifts => [.. mails.Where(mail => mail.GiftMails is [{ NameGift: "coin" }] && !claimed.Contains(mail.Id))];

    /// <summary>Something came, or was taken.</summary>
    public event Action? Changed;

    /// <param name="from">Where the coins fly off.</param>
    public void Claim(Visual from, params IReadOnlyList<MailMessage> gifts)
    {
        foreach (var gift in gifts)
            if (claimed.Add(gift.Id)) waiting.Enqueue(gift.Id);
        var place = from.CanvasArea.Center;
        if (waiting.Count > 0 && paying is not { IsRunning: true }) paying = Game.Current.Scope.Run(Pay(place), "Gifts");
        Changed?.Invoke();
    }

    void Listen()
    {
        MailManager.I.Listen(LimitListen);
        if (underWay.Value.Length > 0 && paying is not { IsRunning: true }) paying = Game.Current.Scope.Run(Settle(), "Gifts");
    }

    IEnumerator<Wait> Pay(System.Numerics.Vector2 from)
    {
        var count = 0;
        yield return Wait.For(Settle());
        while (underWay.Value.Length == 0 && waiting.TryDequeue(out var id))
        {
            underWay.Value = $"{LoginManager.CurrentUser?.Id}/{id}";
            Storage.I.Save();
            var taken = new Reply<string>(answer => MailManager.I.Delete(id, answer));
            yield return taken;
            if (taken.Succeeded)
            {
                Grant();
                count++;
            }
            // Whether it was taken is not known: that is looked up as soon as the cloud answers again.
            else if (taken.Error == CloudClient.Cut) break;
            underWay.Delete();
        }
        if (count > 0) Show(count, from);
        else Hint.Show("That did not work");
        foreach (var id in waiting) claimed.Remove(id);
        waiting.Clear();
        Changed?.Invoke();
    }

    /// <summary>The last gift of a run that ended too early: if it is gone, it was taken and never paid.</summary>
    IEnumerator<Wait> Settle()
    {
        if (underWay.Value.Split('/') is not [var player, var id] || player != LoginManager.CurrentUser?.Id) yield break;
        var mail = new Reply<Document>(answer => FirestoreManager.I.GetData(Collection.UserMail, id, answer));
        yield return mail;
        if (!mail.Succeeded) yield break;
        if (mail.Value!.Exists) claimed.Remove(id);
        else Grant();
        underWay.Delete();
        Changed?.Invoke();
    }

    static void Grant()
    {
        Reward.Coins(TeamRules.CoinsReceived).Grant("team gift");
        ITracking.I?.TrackEvent("teamchat_guild_bank_claim", ("type", "coin"));
    }

    static void Show(int count, System.Numerics.Vector2 from)
    {
        var view = Overlay.I.Add(new RewardView(Reward.Coins(count * TeamRules.CoinsReceived)));
        view.CanvasPosition = from;
        view.Appear();
        Rewards.Show(view);
    }
}
