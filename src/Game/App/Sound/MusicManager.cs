using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Which music belongs to which place.</summary>
public static class MusicManager
{
    const float Volume = 0.5f;
    const string AtHome = "MusicBG1";

    static Run ThisRun => Game.Current.Get(() => new Run());

    public static void PlayMusicAtHome() => Play(atHome: true);

    public static void PlayMusicAtGame() => Play(atHome: false);

    /// <summary>Goes back to the music of the place, after something had its own.</summary>
    public static void RefreshCurrentMusic()
    {
        if (ThisRun.IsAtHome is { } atHome) Play(atHome);
    }

    /// <summary>A season brings its own music to the home screen; an empty name ends it.</summary>
    public static void PlayMusicSpecialTheme(string homeMusic)
    {
        ThisRun.Home = homeMusic.Length > 0 ? homeMusic : AtHome;
        if (ThisRun.IsAtHome == true) Play(atHome: true);
    }

    public static void RevertPlayMusicSpecialTheme() => PlayMusicSpecialTheme("");

    static void Play(bool atHome)
    {
        ThisRun.IsAtHome = atHome;
        var piece = atHome ? ThisRun.Home : Places.I.OfLevel(GameData.GetCurrentLevel() + 1).Music;
        Sounds.I.Music.Play(Features.I.Music?.Of(piece) ?? piece, Volume);
    }

    sealed class Run
    {
        public string Home = AtHome;
        public bool? IsAtHome;
    }
}
