using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The player's hearts, and when the next one has grown, or how long they cost nothing.</summary>
sealed class HeartCounter : Counter
{
    public HeartCounter() : base("hearts/counter") => Icon.Add(new HeartCount());

    protected override void OnStart()
    {
        Refresh();
        Scope.Every(1, Refresh);
    }

    void Refresh() => Number.Text = GameData.IsUnlimitHeartTime() ? GameData.GetUnlimitHeartTime() : GameData.TimeToNextHeart();
}
