using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Popup with a reward box that the player opens with a tap. The rewards are granted when they are claimed, before they fly out.</summary>
sealed class GameEventClaimAllReward : PopUp
{
    const float ArrivalTime = 0.5f, FlightTime = 0.5f, FlightGap = 0.04f;

    const float GiftSide = 520;

    static readonly Vector2 flightStart = new(540, 480), flightEnd = new(540, 1344);

    readonly RewardPack[] packs;
    readonly Control tapToOpen;
    readonly GiftBox gift = new();
    readonly Box giftPlace;
    readonly Image glow;
    readonly Label hint;
    readonly Grid grid;
    readonly PushButton claim;
    bool isOpened;

    /// <param name="packs">Contents of the box, all with the same reason.</param>
    public GameEventClaimAllReward(params RewardPack[] packs)
    {
        this.packs = packs;
        Name = "ClaimAllReward";
        var rewards = RewardData.ToRewards(packs.SelectMany(pack => pack.Rewards));
        Children =
        [
            new Rays { Y = flightEnd.Y },
            tapToOpen = new("tap to open") { Anchor = Anchor.Fill },
            new Ribbon("Congratulations!") { Y = 300 },
            new Label($"From the {Reason}", Look.LightText with { Size = 46 }) { Y = 452, Size = new(900, 60), ShrinksToFit = true },
            glow = new("effects/glow") { Y = 790, Size = new(1300, 1100), Tint = "#FFF3C4", Alpha = 0 },
            giftPlace = new() { Anchor = Anchor.TopLeft, Size = new(GiftSide, GiftSide), Children = [gift] },
            grid = new()
            {
                Y = 790, Cell = new(200, 200), Gap = new(30, 10), Columns = rewards.Length switch { 4 => 2, 5 or 6 or 9 => 3, _ => 4 },
                Zoom = rewards.Length switch { 1 => 1.8f, <= 4 => 1.4f, _ => 1 },
                Children = [.. rewards.Select(reward => new RewardView(reward) { Size = new(180, 180), Alpha = 0 })],
            },
            hint = new("Tap to open!", Look.Title(Look.Honey, 72)) { Y = 1690, Zoom = 0, Children = [new Wobble { Strength = 0.2f }] },
            claim = new("CLAIM", Look.Leaf) { Y = 1740, Active = false, OnClick = Claim },
        ];
        gift.SetSkin(packs[0].Skin);
        // The box moves from the start. Pictures are redrawn at their exact size only when at rest, so prepare them at full size.
        Game.Find<Window>()?.Preload(gift.FindAll<Image>().Select(image => image.Picture), GiftSide / IconPuppet.Side);
        tapToOpen.Clicked += Unbox;
    }

    /// <summary>Name of the event that gives the rewards.</summary>
    public string Reason => packs[0].Reason;

    public override float FadeInDuration => ArrivalTime;

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Sounds.I.Play("ClaimAllReward_GetItem");
        (giftPlace.CanvasPosition, giftPlace.Zoom) = (flightStart - new Vector2(0, 700), 0.3f);
        giftPlace.FlyAlong(ArrivalTime, flightStart, flightEnd).With(Ease.InQuad);
        giftPlace.ScaleTo(1, ArrivalTime).Then(() =>
        {
            gift.Play("Gift_IDLE", loops: true);
            Sparkles.EmitMany(giftPlace);
            hint.ScaleTo(1, 0.2f).With(Ease.OutBack);
        });
    }

    /// <summary>Acts like a tap.</summary>
    public override void OnKeyBack()
    {
        if (!isOpened) Unbox();
        else if (claim.Active) Claim();
    }

    void Unbox()
    {
        if (isOpened) return;
        isOpened = true;
        Run(ShowRewards());
    }

    IEnumerator<Wait> ShowRewards()
    {
        hint.ScaleTo(0, 0.2f);
        gift.Play("Gift_Unbox");
        yield return Wait.Seconds(GiftBox.OpenTime);
        Sounds.I.Play("Sparkly Fairy Magic 2", 0.2f);
        Sparkles.EmitMany(giftPlace);
        var fountain = Fountain.Create("kit/coin", "effects/petal-rose", "effects/petal-honey", "effects/petal-berry");
        fountain.Position = flightEnd;
        Insert(1, fountain);
        glow.FadeTo(0.7f, FlightTime);
        grid.IsLayoutSuspended = true;
        var delay = 0f;
        foreach (var cell in grid.Children.Cast<RewardView>())
        {
            var place = cell.CanvasPosition;
            cell.CanvasPosition = giftPlace.CanvasPosition;
            cell.Zoom = 0.3f;
            cell.FadeTo(1, 0.1f).After(delay);
            cell.FlyTo(place, FlightTime).With(Ease.OutBack).After(delay);
            cell.ScaleTo(1, FlightTime).With(Ease.OutBack).After(delay);
            delay += FlightGap;
        }
        yield return Wait.Seconds(delay + FlightTime / 2);
        claim.Active = true;
        claim.Appear(0, 0.2f);
    }

    void Claim() => Rewards.Claim(() =>
    {
        if (IsClosing) return;
        Close();
        if (PendingRewards.Claim(packs)) Rewards.Show([.. grid.Children.Cast<RewardView>()]);
    });
}
