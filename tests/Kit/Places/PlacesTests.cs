using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>Tests the animated background scenes, called places, of the levels and of the home screen.</summary>
public sealed class PlacesTests : IDisposable
{
    readonly Game game = new();
    readonly InputSimulator input;
    // Suppresses warnings about missing drawings, because these tests run without drawings.
    readonly IDisposable logSubscription = Log.Capture(_ => { });

    public PlacesTests() => input = new(game);

    [Theory]
    [InlineData(1, "glade", false)]
    [InlineData(10, "glade", false)]
    [InlineData(11, "lavender", false)]
    [InlineData(150, "snow", false)]
    [InlineData(151, "glade", true)]
    [InlineData(300, "snow", true)]
    [InlineData(301, "glade", false)]
    public void Places_change_every_few_levels_and_repeat_in_another_light(int level, string name, bool hasRepeatLight)
    {
        var place = Places.I.FindForLevel(level);
        Assert.Equal(name, place.Name);
        Assert.Equal(hasRepeatLight ? place.RepeatLight : PlaceLight.Original, place.Light);
    }

    [Theory]
    [InlineData(1, "MusicBG2")]
    [InlineData(3, "MusicBG2")]
    [InlineData(4, "MusicBG3")]
    [InlineData(7, "MusicBG2")]
    [InlineData(21, "MusicBG3")]
    public void Pieces_of_music_alternate_every_few_levels(int level, string piece) =>
        Assert.Equal(piece, Places.I.FindForLevel(level).GetMusic(level));

    [Fact]
    public void Theme_replaces_only_the_places_that_it_defines()
    {
        var (changeCount, meadow) = (0, new Place("meadow"));
        Places.I.Changed += () => changeCount++;

        Places.I.Override = new Theme(homePlace: meadow, levelPlace: null);
        Assert.Equal((meadow, "glade"), (Places.I.Home, Places.I.FindForLevel(1).Name));
        Places.I.Override = new Theme(homePlace: null, levelPlace: meadow);
        Assert.Equal(("garden", meadow), (Places.I.Home.Name, Places.I.FindForLevel(1)));
        Places.I.Override = null;
        Assert.Equal(("garden", "glade"), (Places.I.Home.Name, Places.I.FindForLevel(1).Name));
        Assert.Equal(3, changeCount);
    }

    [Fact]
    public void Animal_jumps_after_a_win_and_lowers_its_head_after_a_loss_until_the_next_triple()
    {
        var view = new PlaceView(Places.I.FindForLevel(1));
        game.Root.Add(new Canvas { Children = [view] });
        input.Wait();
        Visual FindPart(string name) => view.FindAll<Visual>().First(part => part.Name == name);
        var (restingY, restingHeadY) = (FindPart("all").CanvasPosition.Y, FindPart("head").CanvasPosition.Y);

        view.React(AnimalMood.Won);
        Assert.True(input.WaitUntil(() => FindPart("all").CanvasPosition.Y < restingY - 100, timeoutSeconds: 2));
        input.Wait(3);
        Assert.Equal(restingY, FindPart("all").CanvasPosition.Y, 0.01f);

        view.React(AnimalMood.Lost);
        input.Wait(5);
        Assert.True(FindPart("head").CanvasPosition.Y > restingHeadY + 5);
        view.React(AnimalMood.Triple);
        input.Wait(0.5f);
        Assert.True(FindPart("head").CanvasPosition.Y < restingHeadY);
    }

    public void Dispose() => logSubscription.Dispose();

    sealed class Theme(Place? homePlace, Place? levelPlace) : IPlaceOverride
    {
        public Place? Home => homePlace;
        public Place? FindForLevel(int number) => levelPlace;
    }
}
