using Trillium.Engine;

namespace Trillium.App;

/// <summary>Which music belongs to which place.</summary>
public static class MusicManager
{
    const float Volume = 0.5f;
    const string AtHome = "MusicBG1";
    const string AtGame = "MusicBG2";

    static Choice Current => Player.Current.Get(() => new Choice());

    /// <summary>Makes the sound follow the player's switches from the start.</summary>
    public static void Init() => AudioSystem.FollowSwitches();

    public static void PlayMusicAtHome() => Play(atHome: true);
    public static void PlayMusicAtGame() => Play(atHome: false);

    /// <summary>Goes back to the music of the place, after something had its own.</summary>
    public static void RefreshCurrentMusic()
    {
        if (Current.IsAtHome is { } atHome) Play(atHome);
    }

    /// <summary>A season brings its own music to the home screen; an empty name ends it.</summary>
    public static void PlayMusicSpecialTheme(string homeMusic)
    {
        Current.Home = homeMusic.Length > 0 ? homeMusic : AtHome;
        if (Current.IsAtHome == true) Play(atHome: true);
    }

    public static void RevertPlayMusicSpecialTheme() => PlayMusicSpecialTheme("");

    static void Play(bool atHome)
    {
        Current.IsAtHome = atHome;
        AudioSystem.PlayMusic(atHome ? Current.Home : AtGame, Volume);
    }

    sealed class Choice
    {
        public string Home = AtHome;
        public bool? IsAtHome;
    }
}
