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
        foreach (var name in library.Names) sounds.GetOrRender(name);
    }

    string WaitForCurrentPiece()
    {
        input.Wait(3);
        return sounds.Music.CurrentPiece;
    }

    [Fact]
    public void Music_depends_on_the_place_and_an_event_changes_its_arrangement()
    {
        MusicManager.PlayMusicAtGame();
        Assert.Equal("MusicBG2", WaitForCurrentPiece());
        // This level is by the pond, where the music begins with the other piece.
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
        clock.UtcNow = new(2026, 12, 24);
        MusicManager.PlayMusicAtHome();
        // At Christmas the home screen has music written for the season, which needs no seasonal arrangement.
        Assert.Equal("MusicBGXmas", WaitForCurrentPiece());
        MusicManager.PlayMusicAtGame();
        Assert.Equal("MusicBG2 winter", WaitForCurrentPiece());
        Features.I.Add(new Race());
        MusicManager.RefreshCurrentMusic();
        Assert.Equal("MusicBG2 race", WaitForCurrentPiece());
        MusicManager.PlayMusic("WindingRoad", Arrangements.NewYear);
        Assert.Equal("WindingRoad newyear", WaitForCurrentPiece());
    }

    /// <summary>A live event that changes the arrangement of the music until it is over.</summary>
    sealed class Race : Feature
    {
        public bool IsOver;
        public override Arrangement? Music => IsOver ? null : Arrangements.Race;
    }
}
