using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Popup with a reward box that the player opens with a tap.</summary>
sealed class GameEventClaimAllReward : PopUp
{
    const float ArrivalTime = 0.5f, FlightTime = 0.5f, FlightInterval = 0.04f;

    const float GiftSize = 520;

    static readonly Vector2 arrivalWaypoint = new(540, 480), arrivalEnd = new(540, 1344);

    readonly RewardPack[] packs;
    readonly Control tapArea;
    readonly GiftBox gift = new();
    readonly Box giftFrame;
    readonly Image glow;
    readonly Label hint;
    readonly Grid grid;
    readonly PushButton claimButton;
    bool isOpened;

    /// <param name="packs">Contents of the box, all from the same event.</param>
    public GameEventClaimAllReward(params RewardPack[] packs)
    {
        this.packs = packs;
        Name = "ClaimAllReward";
        var rewards = RewardData.ToRewards(packs.SelectMany(pack => pack.Rewards));
        Children =
        [
            new Rays { Y = arrivalEnd.Y },
            tapArea = new("tap to open") { Anchor = Anchor.Fill },
            new Ribbon("Congratulations!") { Y = 300 },
            new Label($"From the {EventName}", Look.LightText with { Size = 46 }) { Y = 452, Size = new(900, 60), ShrinksToFit = true },
            glow = new("effects/glow") { Y = 790, Size = new(1300, 1100), Tint = "#FFF3C4", Alpha = 0 },
            giftFrame = new() { Anchor = Anchor.TopLeft, Size = new(GiftSize, GiftSize), Children = [gift] },
            grid = new()
            {
                Y = 790, CellSize = new(200, 200), Gap = new(30, 10), Columns = rewards.Length switch { 4 => 2, 5 or 6 or 9 => 3, _ => 4 },
                Zoom = rewards.Length switch { 1 => 1.8f, <= 4 => 1.4f, _ => 1 },
                Children = [.. rewards.Select(reward => new RewardView(reward) { Size = new(180, 180), Alpha = 0 })],
            },
            hint = new("Click to open!", Look.Title(Look.Honey, 72)) { Y = 1690, Zoom = 0, Children = [new Wobble { Strength = 0.2f }] },
            claimButton = new("CLAIM", Look.Leaf) { Y = 1740, Active = false, OnClick = Claim },
        ];
        gift.SetSkin(packs[0].Skin);
        // Load the pictures of the box in advance, at the size that it grows to.
        Game.Find<Window>()?.Preload(gift, GiftSize / IconPuppet.Side);
        tapArea.Clicked += Unbox;
    }

    public string EventName => packs[0].Reason;

    public override float FadeInDuration => ArrivalTime;

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Sounds.I.Play("ClaimAllReward_GetItem");
        (giftFrame.CanvasPosition, giftFrame.Zoom) = (arrivalWaypoint - new Vector2(0, 700), 0.3f);
        giftFrame.FlyAlong(ArrivalTime, arrivalWaypoint, arrivalEnd).With(Ease.InQuad);
        giftFrame.ScaleTo(1, ArrivalTime).Then(() =>
        {
            gift.Play("Gift_IDLE", loops: true);
            Sparkles.EmitMany(giftFrame);
            hint.ScaleTo(1, 0.2f).With(Ease.OutBack);
        });
    }

    public override void OnKeyBack()
    {
        if (!isOpened) Unbox();
        else if (claimButton.Active) Claim();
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
        yield return Wait.Seconds(GiftBox.OpenDelay);
        Sounds.I.Play("Sparkly Fairy Magic 2", 0.2f);
        Sparkles.EmitMany(giftFrame);
        var fountain = Fountain.Create("kit/coin", "effects/petal-rose", "effects/petal-honey", "effects/petal-berry");
        fountain.Position = arrivalEnd;
        Insert(1, fountain);
        glow.FadeTo(0.7f, FlightTime);
        grid.IsLayoutSuspended = true;
        var delay = 0f;
        foreach (var cell in grid.Children.Cast<RewardView>())
        {
            var finalPosition = cell.CanvasPosition;
            cell.CanvasPosition = giftFrame.CanvasPosition;
            cell.Zoom = 0.3f;
            cell.FadeTo(1, 0.1f).After(delay);
            cell.FlyTo(finalPosition, FlightTime).With(Ease.OutBack).After(delay);
            cell.ScaleTo(1, FlightTime).With(Ease.OutBack).After(delay);
            delay += FlightInterval;
        }
        yield return Wait.Seconds(delay + FlightTime / 2);
        claimButton.Active = true;
        claimButton.Appear(0, 0.2f);
    }

    void Claim() => Rewards.Claim(() =>
    {
        if (IsClosing) return;
        Close();
        if (PendingRewards.Claim(packs)) Rewards.Show([.. grid.Children.Cast<RewardView>()]);
    });
}
