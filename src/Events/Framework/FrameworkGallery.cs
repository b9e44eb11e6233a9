using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Gallery pictures of the parts that all events share.</summary>
public static class FrameworkGallery
{
    static readonly string[] skins = ["Red_Gift", "Purple_Gift", "Blue_Gift"];

    /// <summary>Includes more kinds of rewards than exist, to test the layout. Boosters have a second picture for large views.</summary>
    static readonly (string Picture, string? Large)[] rewardPictures =
    [
        ("kit/coin", null), ("icons/shuffle", "shop/shuffle-large"), ("icons/magnet", "shop/magnet-large"), ("icons/undo", "shop/undo-large"),
        ("icons/extra-place", "shop/extra-large"), ("icons/clock", null), ("kit/heart", null), ("kit/star", null), ("kit/flower", null),
        ("kit/butterfly", null), ("icons/weekly", null), ("kit/mushroom", null),
    ];

    public static void Register(Gallery gallery)
    {
        gallery.Add("reward-box", () => OpenBox(4, taps: 0));
        foreach (var count in new[] { 1, 4, 12 }) gallery.Add($"reward-box-open-{count}", () => OpenBox(count, taps: 1));
        gallery.Add("reward-box-claimed", () => OpenBox(4, taps: 2, seconds: 0.7f));
        foreach (var count in new[] { 1, 2, 3, 4 }) gallery.Add($"rewards-{count}", () => AtHome(() => ShowRewards(count)));
        gallery.AddStrip("reward-box-opens", 1.2f, () => OpenBox(4, taps: 1, seconds: 0));
        gallery.AddStrip("reward-box-claims", 1.2f, () => OpenBox(4, taps: 2, seconds: 0));
        gallery.Add("no-internet", () => AtHome(NoInternetNotice.Show));
        gallery.Add("event-buttons", () =>
        {
            Features.I.Add(new GalleryEvent("", level: 15));
            Features.I.Add(new GalleryEvent("3 Days"));
            Features.I.Add(new GalleryEvent("23:14:05", badgeCount: 2));
            return AtHome(() => { });
        });
    }

    static IEnumerator<Wait> OpenBox(int count, int taps, float seconds = 2)
    {
        PendingRewards.Add(new("Star Race", CreateRewards(count)) { Skin = skins[count % skins.Length] });
        yield return Wait.For(AtHome(() => Game.Current.Scope.Run(PendingRewards.Open()!)));
        for (; taps > 0; taps--)
        {
            StateManager.I.ShowingPopups[^1].OnKeyBack();
            yield return Wait.Seconds(taps > 1 ? 2 : seconds);
        }
    }

    static void ShowRewards(int count)
    {
        var rewards = RewardData.ToRewards(CreateRewards(count));
        foreach (var reward in rewards) reward.Grant("picture");
        Rewards.Show(rewards);
    }

    static RewardData[] CreateRewards(int count)
    {
        foreach (var (picture, large) in rewardPictures[1..count])
            Rewards.I.Add(new()
            {
                Code = picture, Picture = picture, LargePicture = large!, FormatAmount = amount => $"x{amount}", Grant = (_, _) => { },
            });
        return [new("C", 500), .. rewardPictures[1..count].Select((reward, i) => new RewardData(reward.Picture, i % 3 + 1))];
    }

    static IEnumerator<Wait> AtHome(Action action)
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        yield return Wait.Seconds(0.5f);
        action();
        yield return Wait.Seconds(1);
    }
}
