using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Gallery pictures of the screens that live events have in common.</summary>
public static class FrameworkGallery
{
    static readonly string[] skins = ["Red_Gift", "Purple_Gift", "Blue_Gift"];

    /// <summary>Pictures of the rewards in the gallery's reward boxes.</summary>
    static readonly (string Picture, string? LargePicture)[] rewardPictures =
    [
        ("kit/coin", null), ("icons/shuffle", "shop/shuffle-large"), ("icons/magnet", "shop/magnet-large"), ("icons/undo", "shop/undo-large"),
        ("icons/extra-place", "shop/extra-large"), ("icons/clock", null), ("kit/heart", null), ("kit/star", null), ("kit/flower", null),
        ("kit/butterfly", null), ("icons/weekly", null), ("kit/mushroom", null),
    ];

    public static void Register(Gallery gallery)
    {
        gallery.Add("reward-box", () => ShowBox(4, tapCount: 0));
        foreach (var count in new[] { 1, 4, 12 }) gallery.Add($"reward-box-open-{count}", () => ShowBox(count, tapCount: 1));
        gallery.Add("reward-box-claimed", () => ShowBox(4, tapCount: 2, secondsAfterLastTap: 0.7f));
        foreach (var count in new[] { 1, 2, 3, 4 }) gallery.Add($"rewards-{count}", () => RunAtHome(() => ShowRewards(count)));
        gallery.AddStrip("reward-box-opens", 1.2f, () => ShowBox(4, tapCount: 1, secondsAfterLastTap: 0));
        gallery.AddStrip("reward-box-claims", 1.2f, () => ShowBox(4, tapCount: 2, secondsAfterLastTap: 0));
        gallery.Add("no-internet", () => RunAtHome(NoInternetNotice.Show));
        gallery.Add("event-buttons", () =>
        {
            Features.I.Add(new GalleryEvent("", requiredLevel: 15));
            Features.I.Add(new GalleryEvent("3 Days"));
            Features.I.Add(new GalleryEvent("23:14:05", badgeCount: 2));
            return RunAtHome(() => { });
        });
    }

    static IEnumerator<Wait> ShowBox(int rewardCount, int tapCount, float secondsAfterLastTap = 2)
    {
        PendingRewards.Add(new("Star Race", CreateRewards(rewardCount)) { Skin = skins[rewardCount % skins.Length] });
        yield return Wait.For(RunAtHome(() => Game.Current.Scope.Run(PendingRewards.Open()!)));
        for (; tapCount > 0; tapCount--)
        {
            StateManager.I.ShowingPopups[^1].OnKeyBack();
            yield return Wait.Seconds(tapCount > 1 ? 2 : secondsAfterLastTap);
        }
    }

    static void ShowRewards(int rewardCount)
    {
        var rewards = RewardData.ToRewards(CreateRewards(rewardCount));
        foreach (var reward in rewards) reward.Grant("picture");
        Rewards.Show(rewards);
    }

    static RewardData[] CreateRewards(int rewardCount)
    {
        foreach (var (picture, largePicture) in rewardPictures[1..rewardCount])
            Rewards.I.Add(new()
            {
                Code = picture, Picture = picture, LargePicture = largePicture!, FormatAmount = amount => $"x{amount}", Grant = (_, _) => { },
            });
        return [new("C", 500), .. rewardPictures[1..rewardCount].Select((reward, i) => new RewardData(reward.Picture, i % 3 + 1))];
    }

    static IEnumerator<Wait> RunAtHome(Action action)
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        yield return Wait.Seconds(0.5f);
        action();
        yield return Wait.Seconds(1);
    }
}
