using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>The picture on the race's button at home, with the player's place while they run.</summary>
sealed class RaceIcon : Box
{
    static readonly TextStyle style = Look.Mark with { Size = 38, StrokeWidth = 10 };

    readonly TournamentGameEvent race;
    readonly Label place;

    public RaceIcon(TournamentGameEvent race)
    {
        this.race = race;
        Anchor = Anchor.Fill;
        Children =
        [
            IconLife.Wake(HomeIcons.Tournament()),
            place = new("", style) { Anchor = Anchor.Center, Y = 26 },
            // Has the letters made for whatever place it will be.
            new Label("1st 2nd 3rd 4th", style) { Alpha = 0 },
        ];
    }

    protected override void OnCreate()
    {
        Refresh();
        Scope.Every(1, Refresh);
    }

    void Refresh()
    {
        var isAsleep = race.IsLocked || !TimeServerManager.CheckInternetConnection();
        Above<SideButton>()?.IsGrey = isAsleep;
        place.Style = style with { Stroke = (isAsleep ? Look.Off : Look.Honey).Deep };
        // The stars that changed it are still to fly in.
        if (place.Text.Length > 0 && race.Gains.Any(stars => stars.SinceHome > 0)) return;
        place.Text = race.Own is { } own ? $"{own.Place}{PlaceNames.Ending(own.Place)}" : "";
    }
}
