using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Picture on the race's home button, with the player's place during a race.</summary>
sealed class RaceIcon : Box
{
    static readonly TextStyle style = Look.OutlinedText with { Size = 38, StrokeWidth = 10 };

    readonly TournamentGameEvent race;
    readonly Label placeLabel;

    public RaceIcon(TournamentGameEvent race)
    {
        this.race = race;
        Anchor = Anchor.Fill;
        Children =
        [
            IconAnimator.AddTo(HomeIcons.Tournament()),
            placeLabel = new("", style) { Anchor = Anchor.Center, Y = 26 },
            // Invisible text that loads all digits and the letters of all ordinal suffixes in advance.
            new Label("1st 2nd 3rd 4th 567890", style) { Alpha = 0 },
        ];
    }

    protected override void OnCreate()
    {
        Refresh();
        Scope.Every(1, Refresh);
    }

    void Refresh()
    {
        // The button's picture is grey while the race is not available.
        placeLabel.Style = style with { Stroke = (race.IsAvailable ? Look.Honey : Look.Disabled).Deep };
        // Show the new place only after the points that caused it have flown in.
        if (placeLabel.Text.Length > 0 && race.LevelGains.Any(gain => gain.NotShownAtHome > 0)) return;
        placeLabel.Text = race.OwnStanding is { } own ? $"{own.Place}{PlaceNames.GetOrdinalSuffix(own.Place)}" : "";
    }
}
