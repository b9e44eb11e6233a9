using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>A full chest springs open. What lies in it is claimed, or doubled for a video.</summary>
public sealed class StateOpenChest : GameState
{
    readonly Ribbon ribbon;
    readonly Box chestPlace, contentPlace;
    readonly PushButton twice;
    HomeChest chest = HomeChest.Level;
    ChestClaim? claim;
    Box content = new();

    public StateOpenChest() => Children =
    [
        new Rays { Y = 840 },
        ribbon = new("") { Y = 330 },
        chestPlace = new() { Y = 1010, Size = new(520, 520) },
        contentPlace = new() { Y = 560 },
        twice = new VideoButton("Claim x2") { Y = 1370, OnClick = ClaimTwice },
        new PushButton("Claim", Look.Leaf) { Y = 1556, Size = new(400, 147), OnClick = Claim },
    ];

    public static void Open(HomeChest chest)
    {
        StateManager.I.FindStateByName<StateOpenChest>("OpenChest").chest = chest;
        StateManager.I.LoadPopup("OpenChest");
    }

    /// <summary>Opens the first full one; false when there is none.</summary>
    public static bool TryOpen()
    {
        var full = Array.Find(HomeChest.All, chest => chest.IsFull);
        if (full is not null) Open(full);
        return full is not null;
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        ribbon.Title = chest.Name;
        Fill(Game.Find<IChestTreasure>()?.Take());
        foreach (var former in chestPlace.Children) former.Destroy();
        chestPlace.Add(new Chest(chest.Kind)).Play("open");
        content.Appear(Chest.OpensAt, 0.2f);
        Scope.AfterReal(Chest.OpensAt, () =>
        {
            Sounds.I.Play("Sparkly Fairy Magic 2", 0.2f);
            Sparkles.ThrowMany(contentPlace);
        });
    }

    /// <summary>A treasure is the player's already; it takes the place of what else would lie in the chest.</summary>
    void Fill(Box? treasure)
    {
        content.Destroy();
        claim = treasure is null ? new(chest) : null;
        content = contentPlace.Add(treasure ?? new RewardView(claim!.Content) { Zoom = 2.2f });
        twice.Active = treasure is null;
        if (treasure is not null) chest.Empty();
    }

    void Claim()
    {
        claim?.Pay();
        Close();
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
        Close();
    }

    void Close()
    {
        StateManager.I.ExitPopUp();
        StateHome.I.RefreshChests();
        if (claim is not null) StateRewardAnim.Show(claim.Content);
        else FlyToCollection(content);
    }

    static void FlyToCollection(Box treasure)
    {
        Overlay.I.Add(treasure, keepPlace: true);
        treasure.ScaleTo(0.3f, 0.6f);
        treasure.FlyTo(StateHome.I.Pages.TabOf(TabType.Collection).CanvasArea.Center, 0.6f).With(Ease.InBack).Then(() => treasure.Destroy());
    }
}
