using Trillium.Board;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Brings the game to where live events can be seen, for their pictures.</summary>
static class LiveEventStage
{
    sealed class Network : INetwork
    {
        public bool IsReachable { get; set; } = true;
    }

    sealed class Changed(IRemoteConfiguration others, string key, string from, string to) : IRemoteConfiguration
    {
        public void Fetch(Action<bool> fetched) => others.Fetch(fetched);
        public string? Get(string name) => name == key ? others.Get(name)?.Replace(from, to) ?? to : others.Get(name);
    }

    /// <summary>Changes some words of a setting before anything begins, or sets one that nobody has set.</summary>
    public static void Change(string setting, string from, string to) =>
        Game.Current.Register<IRemoteConfiguration>(new Changed(Game.Current.Get<IRemoteConfiguration>(), setting, from, to));

    /// <summary>A network, the date and the settings are there, and the seasons have begun. It is always Monday morning.</summary>
    public static IEnumerator<Wait> Begin(int level)
    {
        BoardPictures.Reach(level);
        Game.Current.Register<INetwork>(Game.Current.Register(new Network()));
        Game.Current.Register(new TimeServerManager());
        var now = TimeServerManager.I.CurrentDateTime;
        Travel(now.Date.AddDays(-((int)now.DayOfWeek + 6) % 7).AddHours(10) - now);
        TutorialController.GuestsWereShown.Value = true;
        FirebaseRemoteConfigMgr.Fetch();
        yield return Wait.Until(() =>
            GameEventManager.GameEvents.All(each => each.IsEnableInHomeUI || each is MissionPassGameEvent { IsLocked: true }));
    }

    public static void Travel(TimeSpan time) => TimeServerManager.I.TestOffset += time;

    public static void GoOffline() => Game.Current.Get<Network>().IsReachable = false;

    /// <summary>At home, where nothing opens by itself.</summary>
    public static IEnumerator<Wait> GoHome(Action? then, float seconds)
    {
        StateManager.I.Begin("Home", enters: true);
        StateHome.I.Stay.Cancel();
        yield return Wait.Seconds(1);
        then?.Invoke();
        yield return Wait.Seconds(seconds);
    }

    public static IEnumerator<Wait> BeginLevel()
    {
        StateManager.I.Begin("Game", enters: true);
        Gameplay.I.PlayGame("play_home", 0);
        yield return Wait.Until(() => !Gameplay.I.Mode.IsBusy);
    }

    /// <summary>Up to where one sees what the level has brought.</summary>
    public static IEnumerator<Wait> WinLevel()
    {
        Gameplay.I.OnWinLevel();
        yield return Wait.Until(() => StateManager.I.ShowingPopups is [StateClear]);
        yield return Wait.Seconds(2);
    }
}
