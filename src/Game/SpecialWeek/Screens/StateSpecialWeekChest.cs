using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>Popup that opens the chest of one day of a feast. The player already owns the rewards in it.</summary>
public sealed class StateSpecialWeekChest : PopUp
{
    const float OpenDelay = 0.65f, RiseTime = 0.45f, Interval = 0.12f;
    const float ChestBottomY = 1430, ChestOpeningY = 1110;

    readonly SpecialWeekArt art;
    readonly Image chest;
    readonly Box particleArea;
    readonly RewardView[] content;
    readonly PushButton claimButton;

    /// <param name="day">Day of the feast, counted from 0.</param>
    public StateSpecialWeekChest(SpecialWeekArt art, int day)
    {
        this.art = art;
        content = [.. SpecialWeekChest.GetRewards(day).Select(reward => new RewardView(reward) { Y = ChestOpeningY, Zoom = 0 })];
        Children =
        [
            new Image(art.Map) { Anchor = Anchor.Fill, Size = default, Picture = Picture.Find(art.Map).Blurred },
            // Not entirely opaque: otherwise this transparent picture would overlap its own continuation beside the canvas, in a visible line.
            new Image(art.Sky) { Anchor = Anchor.Fill, Size = default, Alpha = 0.99f },
            new Rays { Y = 1010 },
            new Image(art.Hill) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1) },
            new Image("holiday/string") { Y = 279, Size = new(720, 140) },
            new Image(art.Ribbon)
            {
                Y = 142, Size = new(820, 224),
                Children =
                [
                    new Label($"Day {day + 1}", art.TitleStyle(84)) { Anchor = Anchor.Center, Y = 4, Size = new(520, 120), ShrinksToFit = true },
                ],
            },
            .. art.MarkSuffixes.Select((_, game) => new Image(art.GetMarkPicture(game))
            {
                Position = new(210 * (game - 1), game == 1 ? 380 : 372), Size = new(124, 124),
            }),
            chest = new(art.GetChestPicture()) { Y = ChestBottomY, Pivot = new(0.5f, 1), Size = new(620, 542) },
            particleArea = new("air") { Anchor = Anchor.TopLeft },
            .. content,
            new Image(art.Foreground) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), Y = 30, ContinuesAtSides = true },
            claimButton = new("CLAIM", Look.Honey)
            {
                Y = 1706, Size = new(540, 198), FontSize = 84, OnClick = Claim, Decoration = art.ButtonDecoration, Interactable = false, Zoom = 0,
            },
        ];
    }

    /// <summary>The animation of the claimed rewards; null until the player has claimed them.</summary>
    public Routine? ClaimAnimation { get; private set; }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Run(Open());
    }

    public override void OnKeyBack()
    {
        if (claimButton.Interactable) Claim();
    }

    IEnumerator<Wait> Open()
    {
        yield return Wait.Seconds(OpenDelay / 2);
        yield return chest.Punch(new Vector2(0, -0.15f), OpenDelay / 2);
        chest.Picture = Picture.Find(art.GetChestPicture("full"));
        particleArea.Add(Fountain.Create("kit/coin", "kit/coin", "effects/sparkle")).Position = new(540, ChestOpeningY);
        Sounds.I.Play("Decide");
        for (var i = 0; i < content.Length; i++)
        {
            // Arrange two rewards side by side, or three in an arc with the coins highest.
            var side = i == 0 ? 0 : i == 1 ? -1 : 1;
            var position = content.Length == 2 ? new Vector2(i == 0 ? -170 : 170, 660) : new Vector2(314 * side, side == 0 ? 610 : 710);
            content[i].MoveTo(position, RiseTime).With(Ease.OutBack).After(Interval * i);
            content[i].ScaleTo(i == 0 ? 2.1f : 1.8f, RiseTime).With(Ease.OutBack).After(Interval * i);
        }
        yield return Wait.Seconds(RiseTime + Interval * content.Length);
        claimButton.Interactable = true;
        claimButton.ScaleTo(1, 0.3f).With(Ease.OutBack);
    }

    void Claim()
    {
        Close();
        ClaimAnimation = Rewards.Show(content);
    }
}
