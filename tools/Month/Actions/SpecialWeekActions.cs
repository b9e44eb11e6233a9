using Trillium.Kit;
using Trillium.Object3D;
using Trillium.SpecialWeek;

namespace Trillium.Tools;

/// <summary>Actions of the simulated player on the map of a feast (a seasonal event) and in its 3D games.</summary>
static class SpecialWeekActions
{
    const float SecondsPerTap = 1.2f;

    public static readonly ScreenAction[] All =
    [
        new(nameof(StateSpecialWeek), PlayOrLeave),
        new(nameof(StateSpecialWeekChest), ClaimChest),
        new(nameof(StateVideoTutorial), (player, screen) => player.Tap(screen, "GOT IT")),
        new(nameof(StateBoosterSelection), (player, screen) => player.Tap(screen, "PLAY")),
        new(nameof(StateNoHearts), (player, screen) => player.Tap(screen, player.DecideOnVideo(screen, "+1") ? "+1" : "WAIT")),
    ];

    /// <summary>Takes one piece from the table, if possible.</summary>
    public static void TakePiece(SimulatedPlayer player, TableLevel table)
    {
        if (table is { IsUndecided: true, IsBusy: false } && new TablePlayer(table).Choose() is { } point) player.Input.Tap(point);
        player.Input.Wait(SecondsPerTap);
    }

    static void PlayOrLeave(SimulatedPlayer player, GameState screen)
    {
        if (player.Random.Next(4) > 0 && screen.FindAll<PushButton>().Any(button => button is { Text: "PLAY", Interactable: true }))
            player.Tap(screen, "PLAY");
        else HomeActions.Leave(player, screen);
    }

    static void ClaimChest(SimulatedPlayer player, GameState screen)
    {
        if (player.Input.WaitUntil(() => screen.Find<PushButton>()!.Interactable, timeoutSeconds: 5)) player.Tap(screen, "CLAIM");
    }
}
