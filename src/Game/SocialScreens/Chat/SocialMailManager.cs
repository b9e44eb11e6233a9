using System.Numerics;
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

    const string PaidKey = "SocialMail_Paid";

    /// <summary>More than wait at once.</summary>
    const int MostNoted = 20;

    /// <summary>The player, the mail that is being taken out, and what is in it.</summary>
    static readonly Stored<string> underWay = new("SocialMail_Claim", "", Fate.Progress);

    /// <summary>The mails whose gifts were paid last. It goes along with the account: so a device whose claim was cut off sees that another one
    /// has taken the gift since.</summary>
    static readonly Stored<string[]> paid = new(PaidKey, [], Fate.Account, AccountJson.Default);

    readonly HashSet<string> claimed = [];
    readonly Queue<MailMessage> waiting = [];
    IReadOnlyList<MailMessage> mails = [];
    Routine? paying;
    /// <summary>Where the gifts fly off.</summary>
    Vector2 start;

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
    public IReadOnlyList<MailMessage> Gifts => [.. mails.Where(mail => TeamGift.In(mail) is not null && !claimed.Contains(mail.Id))];

    /// <summary>Not for what another account has left behind on this device.</summary>
    static bool IsUnderWay => underWay.Value.StartsWith($"{LoginManager.CurrentUser?.Id}/", StringComparison.Ordinal);

    /// <summary>Something came, or was taken.</summary>
    public event Action? Changed;

    /// <param name="from">Where they fly off.</param>
    public void Claim(Visual from, params IReadOnlyList<MailMessage> gifts)
    {
        foreach (var gift in gifts)
            if (claimed.Add(gift.Id)) waiting.Enqueue(gift);
        start = from.CanvasArea.Center;
        if (waiting.Count > 0) Pay();
        Changed?.Invoke();
    }

    void Listen()
    {
        MailManager.I.Listen(LimitListen);
        if (IsUnderWay) Pay();
    }

    void Pay()
    {
        if (paying is not { IsRunning: true }) paying = Game.Current.Scope.Run(PayAll(), "Gifts");
    }

    IEnumerator<Wait> PayAll()
    {
        yield return Wait.For(Settle());
        // Others may have been claimed meanwhile.
        if (waiting.Count == 0) yield break;
        List<Reward> gained = [];
        // What cannot leave is not under way: another device may take it meanwhile.
        while (!IsUnderWay && !FirebaseManager.IsOffline && waiting.TryDequeue(out var mail))
        {
            var (gift, reward) = (TeamGift.In(mail)!, TeamGift.RewardOf(mail));
            underWay.Value = $"{LoginManager.CurrentUser?.Id}/{mail.Id}/{gift.Id}/{reward.Quantity}";
            Storage.I.Save();
            var taken = new Reply<string>(answer => MailManager.I.Delete(mail.Id, answer));
            yield return taken;
            if (taken.Succeeded) gained.Add(Grant(mail.Id, gift, reward));
            // Whether it was taken is not known: that is looked up as soon as the cloud answers again.
            else if (taken.Error == CloudClient.Unreachable) break;
            underWay.Delete();
        }
        if (gained.Count > 0) Show(gained, start);
        else Hint.Show("That did not work");
        foreach (var mail in waiting) claimed.Remove(mail.Id);
        waiting.Clear();
        Changed?.Invoke();
    }

    /// <summary>The last gift of a run that ended too early: if it is gone and no other device has it, it was taken and never paid.</summary>
    IEnumerator<Wait> Settle()
    {
        if (!IsUnderWay || underWay.Value.Split('/') is not [_, var id, .. var content]) yield break;
        var mail = new Reply<Document>(answer => FirestoreManager.I.GetData(Collection.UserMail, id, answer));
        yield return mail;
        if (!mail.Succeeded) yield break;
        if (mail.Value!.Exists) claimed.Remove(id);
        else
        {
            var user = new Reply<Document>(UserManager.I.LoadUser);
            yield return user;
            if (!user.Succeeded) yield break;
            var gift = TeamGift.Find(content.ElementAtOrDefault(0) ?? "") ?? TeamGift.Coins;
            if (!IsPaidElsewhere(id, user.Value!))
                Grant(id, gift, gift.Reward(int.TryParse(content.ElementAtOrDefault(1), out var count) ? count : gift.Rule.Amount));
        }
        underWay.Delete();
        Changed?.Invoke();
    }

    static bool IsPaidElsewhere(string mail, Document user) =>
        CloudSave.GardenOf(user.Fields)?.Values.GetValueOrDefault(PaidKey)?.Contains(mail, StringComparison.Ordinal) == true;

    static Reward Grant(string mail, TeamGift gift, Reward reward)
    {
        paid.Value = [.. paid.Value.TakeLast(MostNoted - 1), mail];
        reward.Grant("team gift");
        ITracking.I?.TrackEvent("teamchat_guild_bank_claim", ("type", gift.Id));
        return reward;
    }

    static void Show(IEnumerable<Reward> paid, Vector2 from)
    {
        RewardView[] views = [.. paid.GroupBy(reward => reward.Kind)
            .Select(kind => Overlay.I.Add(new RewardView(new(kind.Key, kind.Sum(reward => reward.Quantity)))))];
        foreach (var view in views)
        {
            view.CanvasPosition = from;
            view.Appear();
        }
        Rewards.Show(views);
    }
}
