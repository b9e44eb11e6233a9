using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>A full chest springs open. What lies in it is claimed, or doubled for a video.</summary>
public sealed class StateOpenChest : PopUp
{
    readonly HomeChest chest;
    readonly Box contentPlace;
    readonly Chest picture;
    /// <summary>None for a treasure, which is the player's already; it takes the place of what else would lie in the chest.</summary>
    readonly ChestClaim? claim;
    readonly Box content;

    public StateOpenChest(HomeChest chest)
    {
        this.chest = chest;
        Name = "OpenChest";
        var treasure = Game.Find<IChestTreasure>()?.Take();
        claim = treasure is null ? new(chest) : null;
        content = treasure ?? new RewardView(claim!.Content) { Zoom = 2.2f };
        if (treasure is not null) chest.Empty();
        Children =
        [
            new Rays { Y = 840 },
            new Ribbon(chest.Name) { Y = 330 },
            new Box { Y = 1010, Size = new(520, 520), Children = [picture = new(chest.Kind)] },
            contentPlace = new() { Y = 560, Children = [content] },
            new VideoButton("Claim x2") { Y = 1370, Active = treasure is null, OnClick = ClaimTwice },
            new PushButton("Claim", Look.Leaf) { Y = 1556, Size = new(400, 147), OnClick = Claim },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        picture.Play("open");
        content.Appear(Chest.OpensAt, 0.2f);
        Scope.AfterReal(Chest.OpensAt, () =>
        {
            Sounds.I.Play("Sparkly Fairy Magic 2", 0.2f);
            Sparkles.ThrowMany(contentPlace);
        });
    }

    /// <summary>Whoever goes back has claimed it, too.</summary>
    public override void OnKeyBack() => Claim();

    void Claim()
    {
        claim?.Pay();
        ShowAndClose();
    }

    void ClaimTwice() => RewardedVideo.Watch($"Double reward from {chest.Name}", wasWatched =>
    {
        if (wasWatched && claim!.Pay(2)) Run(ShowTwice());
    });

    /// <summary>It is paid already; this is for the eye.</summary>
    IEnumerator<Wait> ShowTwice()
    {
        using var shield = StateManager.I.EnableShield();
        yield return Wait.RealSeconds(0.5f);
        Sounds.I.Play("Sparkly Fairy Magic 2", 0.2f);
        Sparkles.ThrowMany(content);
        yield return content.Punch(0.55f, 0.25f, 20);
        ((RewardView)content).Text = $"+{claim!.Content.Quantity}";
        yield return Wait.RealSeconds(0.75f);
        ShowAndClose();
    }

    void ShowAndClose()
    {
        Close();
        StateHome.I.RefreshChests();
        if (claim is not null) Rewards.Show(claim.Content);
        else FlyToCollection(content);
    }

    static void FlyToCollection(Box treasure)
    {
        Overlay.I.Add(treasure, keepPlace: true);
        treasure.ScaleTo(0.3f, 0.6f);
        treasure.FlyTo(StateHome.I.Pages.TabOf(TabType.Collection).CanvasArea.Center, 0.6f).With(Ease.InBack).Then(() => treasure.Destroy());
    }
}
