using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Which music belongs to which place.</summary>
public static class MusicManager
{
    const float Volume = 0.5f;
    const string Home = "MusicBG1";

    static Run ThisRun => Game.Current.Get(() => new Run());

    public static void PlayMusicAtHome() => Play(atHome: true);

    public static void PlayMusicAtGame() => Play(atHome: false);

    /// <summary>Goes back to the music of the place, after something had its own.</summary>
    public static void RefreshCurrentMusic()
    {
        if (ThisRun.IsAtHome is { } atHome) Play(atHome);
    }

    static void Play(bool atHome)
    {
        ThisRun.IsAtHome = atHome;
        var piece = atHome ? Home : (Game.Current.Find<Gameplay>()?.Mode.Place ?? Places.I.OfLevel(GameData.GetCurrentLevel() + 1)).Music;
        // An event lasts for days, a season for weeks.
        var arrangement = Features.I.Music ?? SpecialThemeManager.I.CurrentTheme?.Music;
        Sounds.I.Music.Play(arrangement?.Of(piece) ?? piece, Volume);
    }

    sealed class Run
    {
        public bool? IsAtHome;
    }
}
