using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>What all events share on the screen.</summary>
public static class FrameworkPictures
{
    static readonly string[] skins = ["Red_Gift", "Purple_Gift", "Blue_Gift"];

    /// <summary>More kinds than there are yet, to see how they find room. Boosters are drawn larger where they are shown large.</summary>
    static readonly (string Picture, string? Large)[] things =
    [
        ("kit/coin", null), ("icons/shuffle", "shop/shuffle-large"), ("icons/magnet", "shop/magnet-large"), ("icons/undo", "shop/undo-large"),
        ("icons/extra-place", "shop/extra-large"), ("icons/clock", null), ("kit/heart", null), ("kit/star", null), ("kit/flower", null),
        ("kit/butterfly", null), ("icons/weekly", null), ("kit/mushroom", null),
    ];

    public static void Register(Gallery gallery)
    {
        gallery.Add("reward-box", () => Box(4, taps: 0));
        foreach (var count in new[] { 1, 4, 12 }) gallery.Add($"reward-box-open-{count}", () => Box(count, taps: 1));
        gallery.Add("reward-box-claimed", () => Box(4, taps: 2, seconds: 0.7f));
        foreach (var count in new[] { 1, 2, 3, 4 }) gallery.Add($"rewards-{count}", () => AtHome(() => Fly(count)));
        gallery.AddStrip("reward-box-opens", 1.2f, () => Box(4, taps: 1, seconds: 0));
        gallery.AddStrip("reward-box-claims", 1.2f, () => Box(4, taps: 2, seconds: 0));
        gallery.Add("no-internet", () => AtHome(NoInternetNotice.Show));
        gallery.Add("event-buttons", () =>
        {
            Features.I.Add(new PictureEvent("", level: 15));
            Features.I.Add(new PictureEvent("3 Days"));
            Features.I.Add(new PictureEvent("23:14:05", news: 2));
            return AtHome(() => { });
        });
    }

    static IEnumerator<Wait> Box(int count, int taps, float seconds = 2)
    {
        PendingRewards.Add(new("Star Race", Table(count)) { Skin = skins[count % skins.Length] });
        yield return Wait.For(AtHome(() => Game.Current.Scope.Run(PendingRewards.Open()!)));
        for (; taps > 0; taps--)
        {
            StateManager.I.ShowingPopups[^1].OnKeyBack();
            yield return Wait.Seconds(taps > 1 ? 2 : seconds);
        }
    }

    static void Fly(int count)
    {
        var rewards = RewardData.Read(Table(count));
        foreach (var reward in rewards) reward.Grant("picture");
        Rewards.Show(rewards);
    }

    static RewardData[] Table(int count)
    {
        foreach (var (picture, large) in things[1..count])
            Rewards.I.Add(new() { Code = picture, Picture = picture, LargePicture = large!, Amount = amount => $"x{amount}", Grant = (_, _) => { } });
        return [new("C", 500), .. things[1..count].Select((thing, i) => new RewardData(thing.Picture, i % 3 + 1))];
    }

    static IEnumerator<Wait> AtHome(Action then)
    {
        StateManager.I.Begin("Home", enters: true);
        yield return Wait.Seconds(0.5f);
        then();
        yield return Wait.Seconds(1);
    }
}
