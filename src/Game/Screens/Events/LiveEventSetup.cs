using Trillium.Board;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Prepares the game for gallery pictures of live events.</summary>
static class LiveEventSetup
{
    sealed class ChangedConfiguration(IRemoteConfiguration original, string key, string oldText, string newText) : IRemoteConfiguration
    {
        public void Fetch(Action<bool> onFetched) => original.Fetch(onFetched);
        public string? Get(string name) => name == key ? original.Get(name)?.Replace(oldText, newText) ?? newText : original.Get(name);
    }

    /// <summary>Replaces text in a remote setting, or adds the setting if it is missing. Call it before <see cref="Begin"/>.</summary>
    public static void ChangeSetting(string setting, string oldText, string newText) =>
        Game.Current.Register<IRemoteConfiguration>(new ChangedConfiguration(Game.Current.Get<IRemoteConfiguration>(), setting, oldText, newText));

    /// <summary>Sets the player's level and the time to Monday morning, and waits until the live events in the settings have started.</summary>
    public static IEnumerator<Wait> Begin(int level)
    {
        BoardGallery.SkipToLevel(level);
        var now = TimeServerManager.I.CurrentDateTime;
        AdvanceTime(now.Date.AddDays(-((int)now.DayOfWeek + 6) % 7).AddHours(10) - now);
        TutorialController.IsTileGuestLessonCompleted.Value = true;
        FirebaseRemoteConfigMgr.Fetch();
        yield return Wait.Until(() => FirebaseRemoteConfigMgr.IsFinished && GameEvent.Now is not null);
        // Events begin within a second. Do not wait for each of them: the settings may not list it.
        yield return Wait.Seconds(1.1f);
    }

    public static void AdvanceTime(TimeSpan time) => TimeServerManager.I.TestOffset += time;

    public static void GoOffline() => Game.Current.Register<INetwork>(new SimulatedNetwork { IsReachable = false });

    /// <summary>Wins the level and waits for the summary.</summary>
    public static IEnumerator<Wait> WinLevel()
    {
        Gameplay.I.OnWinLevel();
        yield return Wait.Until(() => StateManager.I.ShowingPopups is [StateClear]);
        yield return Wait.Seconds(2);
    }
}
