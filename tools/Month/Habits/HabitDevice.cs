using Trillium.Ads;
using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>The device of a player with a certain habit.</summary>
sealed class HabitDevice(Habit habit, int level, World world, CloudHost host, TemporaryFolder folder)
    : SimulatedDevice(new(1), world, host, settings: null, new(folder.Path), level)
{
    protected override float SecondsAfterStart => 0;

    protected override void ShowFirstScreen()
    {
        Cloud.IsOffline = !habit.IsOnline;
        Game.Get<LocalAdNetwork>().SimulatedViewer = () => true;
        Game.Persistent.Add(new GameManager());
        FirstScreen.Show();
    }
}
