using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class MusicManagerTests
{
    readonly ManualClock clock = new();
    readonly InputSimulator input;
    readonly Sounds sounds;

    public MusicManagerTests()
    {
        var game = new Game { Time = clock };
        input = new(game);
        var library = new SoundLibrary();
        sounds = game.Persistent.Add(new Sounds(new Mixer(), name => new(new SoundClip(name, 1000, 1, new short[1000]))));
        // Load all sounds first. Otherwise they load in the background, which takes an unpredictable time.
        foreach (var name in library.Names) sounds.Find(name);
    }

    string WaitForCurrentPiece()
    {
        input.Wait(3);
        return sounds.Music.CurrentPiece;
    }

    [Fact]
    public void Each_place_has_its_music_and_an_event_changes_the_arrangement()
    {
        MusicManager.PlayMusicAtGame();
        Assert.Equal("MusicBG2", WaitForCurrentPiece());
        // This level is by the pond, where other music is played.
        GameData.SetLevel(20);
        MusicManager.PlayMusicAtGame();
        Assert.Equal("MusicBG3", WaitForCurrentPiece());
        var race = Features.I.Add(new Race());
        MusicManager.PlayMusicAtHome();
        Assert.Equal("MusicBG1 race", WaitForCurrentPiece());
        race.IsOver = true;
        MusicManager.RefreshCurrentMusic();
        Assert.Equal("MusicBG1", WaitForCurrentPiece());
    }

    [Fact]
    public void Time_of_year_changes_the_arrangement_unless_an_event_does()
    {
        clock.Date = new(2026, 12, 24);
        MusicManager.PlayMusicAtHome();
        // At Christmas the home screen has a piece of its own, which is played without another arrangement.
        Assert.Equal("MusicBGXmas", WaitForCurrentPiece());
        MusicManager.PlayMusicAtGame();
        Assert.Equal("MusicBG2 winter", WaitForCurrentPiece());
        Features.I.Add(new Race());
        MusicManager.RefreshCurrentMusic();
        Assert.Equal("MusicBG2 race", WaitForCurrentPiece());
        MusicManager.PlayMusicAt("WindingRoad", Arrangements.NewYear);
        Assert.Equal("WindingRoad newyear", WaitForCurrentPiece());
    }

    /// <summary>A live event with an arrangement of its own for all music, until it is over.</summary>
    sealed class Race : Feature
    {
        public bool IsOver;
        public override Arrangement? Music => IsOver ? null : Arrangements.Race;
    }
}
