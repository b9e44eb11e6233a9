using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Goes on for a video, some times a day. When none is left it keeps its place and tells how long the day still lasts: no price may come
/// under a finger that wants the gift.</summary>
public sealed class FreeChanceButton : VideoButton
{
    public FreeChanceButton() : base("FREE") => Active &= SecondChance.VideosADay > 0;

    protected override bool IsOffered => SecondChance.IsVideoOffered;

    protected override void Refresh()
    {
        base.Refresh();
        var text = SecondChance.Videos.Left == 0 ? Day.Countdown(SecondChance.Videos.UntilNextDay)
            : SecondChance.VideosADay == 1 ? "FREE TODAY"
            : "FREE";
        if (Text != text) Text = text;
    }
}
