using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>Shows the number of hearts, and usually the time until the next one.</summary>
sealed class HeartCounter : Counter
{
    public HeartCounter() : base("hearts/counter") => Icon.Add(new HeartNumber());

    protected override void OnStart()
    {
        Refresh();
        Scope.Every(1, Refresh);
    }

    void Refresh() => Number.Text = GameData.HasUnlimitedHearts() ? GameData.FormatUnlimitedHeartTime() : GameData.TimeToNextHeart();
}
