using System.Numerics;
using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;
using Trillium.Sync;

namespace Trillium.SocialScreens;

/// <summary>Claims the gifts in the player's mail. A gift is paid by the device that deletes its mail from the cloud.</summary>
sealed class SocialMailManager
{
    /// <summary>Maximum number of mails that the cloud sends at once, which is the most that it allows.</summary>
    const int LimitListen = 100;

    /// <summary>In seconds.</summary>
    const float RetryDelay = 2;

    const string PaidKey = "SocialMail_Paid";

    /// <summary>Number of paid mails to remember: more than the cloud sends at once.</summary>
    const int MaxPaidIds = 120;

    /// <summary>The claim in progress. Its id is that of the mail; its details are the gift's id and quantity, separated by a slash.</summary>
    static readonly PendingOperation claim = new("SocialMail_Claim");

    /// <summary>Ids of the mails whose gifts were paid last, on any device.</summary>
    static readonly Stored<string[]> paidMailIds = new(PaidKey, [], StorageScope.Account, AccountJson.Default);

    readonly HashSet<string> claimedMailIds = [];
    readonly Queue<MailMessage> claimQueue = [];
    IReadOnlyList<MailMessage> mails = [];
    Routine? payRoutine;
    /// <summary>Where the animation of the claimed gifts begins.</summary>
    Vector2 animationOrigin;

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

    /// <summary>Mails whose gifts have not been paid. A paid one can return if the server is restored from a backup.</summary>
    public IReadOnlyList<MailMessage> Gifts =>
        [.. mails.Where(mail => TeamGift.FindIn(mail) is not null && !paidMailIds.Value.Contains(mail.Id))];

    /// <summary>Raised when <see cref="Gifts"/> or <see cref="IsWaiting"/> may have changed.</summary>
    public event Action? Changed;

    /// <summary>Whether the gift has been claimed, but the cloud has not answered.</summary>
    public bool IsWaiting(MailMessage gift) => claimedMailIds.Contains(gift.Id) || (claim.IsOwn && claim.Id == gift.Id);

    /// <param name="from">Where the animation of the claimed gifts begins.</param>
    public void Claim(Visual from, params IReadOnlyList<MailMessage> gifts)
    {
        foreach (var gift in gifts)
            if (!IsWaiting(gift) && claimedMailIds.Add(gift.Id)) claimQueue.Enqueue(gift);
        animationOrigin = from.CanvasArea.Center;
        if (claimQueue.Count > 0) StartPaying();
        Changed?.Invoke();
    }

    void Listen()
    {
        MailManager.I.Listen(LimitListen);
        if (claim.IsOwn) StartPaying();
    }

    void StartPaying()
    {
        if (payRoutine is not { IsRunning: true }) payRoutine = Game.Current.Scope.Run(PayAll(), "Gifts");
    }

    IEnumerator<Wait> PayAll()
    {
        yield return Wait.For(CompletePendingClaim());
        // The queue is empty if the routine was started only to complete an earlier claim.
        if (claimQueue.Count > 0) yield return Wait.For(PayQueue());
        if (claim.IsOwn) Game.Current.Scope.Run(RetryOnceOnline(), "Gifts");
    }

    /// <summary>Tries again to find out the result of a claim whose answer was lost.</summary>
    IEnumerator<Wait> RetryOnceOnline()
    {
        yield return Wait.RealSeconds(RetryDelay);
        yield return Wait.Until(() => !FirebaseManager.IsOffline);
        StartPaying();
    }

    IEnumerator<Wait> PayQueue()
    {
        List<Reward> rewards = [];
        // Start no claim while offline: if another device claims the gift meanwhile, it could be paid twice. During a restart, nothing can be stored.
        while (!claim.IsOwn && !FirebaseManager.IsOffline && !Storage.I.IsClosed && claimQueue.TryDequeue(out var mail))
        {
            var (gift, reward) = (TeamGift.FindIn(mail)!, TeamGift.GetReward(mail));
            claim.Begin(mail.Id, $"{gift.Id}/{reward.Quantity}");
            var deletion = new Request<string>(onAnswer => MailManager.I.Delete(mail.Id, onAnswer));
            yield return deletion;
            if (deletion.Succeeded) rewards.Add(Grant(mail.Id, gift, reward));
            // It is unknown whether the mail has been deleted.
            else if (deletion.Error == CloudClient.Unreachable) break;
            else claimedMailIds.Remove(mail.Id);
            claim.Complete();
        }
        if (rewards.Count > 0)
        {
            var sums = rewards.GroupBy(reward => reward.Kind).Select(group => new Reward(group.Key, group.Sum(reward => reward.Quantity)));
            Rewards.ShowSideBySide(animationOrigin, [.. sums]);
        }
        else Toast.Show(claim.IsOwn ? "The server does not answer.\nYour gift is not lost." : "That did not work");
        foreach (var mail in claimQueue) claimedMailIds.Remove(mail.Id);
        claimQueue.Clear();
        Changed?.Invoke();
    }

    /// <summary>Completes a claim whose response was lost. Pays the gift if its mail has been deleted and no other device has paid it.</summary>
    IEnumerator<Wait> CompletePendingClaim()
    {
        if (!claim.IsOwn) yield break;
        var (mailId, details) = (claim.Id, claim.Details.Split('/'));
        var mail = new Request<Document>(onAnswer => FirestoreManager.I.GetData(Collection.UserMail, mailId, onAnswer));
        yield return mail;
        if (!mail.Succeeded) yield break;
        if (mail.Value!.Exists) claimedMailIds.Remove(mailId);
        else
        {
            var user = new Request<Document>(UserManager.I.LoadUser);
            yield return user;
            if (!user.Succeeded) yield break;
            var gift = TeamGift.Find(details[0]) ?? TeamGift.Coins;
            if (!IsPaidElsewhere(mailId, user.Value!))
                Grant(mailId, gift, gift.Reward(int.TryParse(details.ElementAtOrDefault(1), out var count) ? count : gift.Rule.Amount));
        }
        claim.Complete();
        Changed?.Invoke();
    }

    static bool IsPaidElsewhere(string mailId, Document user) =>
        AccountCopy.Read(user.Fields)?.Values.GetValueOrDefault(PaidKey)?.Contains(mailId, StringComparison.Ordinal) == true;

    static Reward Grant(string mailId, TeamGift gift, Reward reward)
    {
        paidMailIds.Value = [.. paidMailIds.Value.TakeLast(MaxPaidIds - 1), mailId];
        reward.Grant("team gift");
        ITracking.I?.TrackEvent("teamchat_guild_bank_claim", ("type", gift.Id));
        return reward;
    }
}
