using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Button that continues the level for a video. Stays visible at the daily limit, so that nobody taps the paid button by mistake.</summary>
public sealed class FreeChanceButton : VideoButton
{
    public FreeChanceButton() : base("FREE") => Active &= SecondChance.VideosPerDay > 0;

    protected override bool IsOffered => SecondChance.IsVideoOffered;

    protected override void Refresh()
    {
        base.Refresh();
        var text = SecondChance.VideoAllowance.Left == 0 ? Day.FormatCountdown(SecondChance.VideoAllowance.UntilNextDay)
            : SecondChance.VideosPerDay == 1 ? "FREE TODAY"
            : "FREE";
        if (Text != text) Text = text;
    }
}
