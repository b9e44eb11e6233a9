using Trillium.Engine;
using Trillium.Object3D;

namespace Trillium.Tools;

/// <summary>Lets a simulated player play a 3D game without a window.</summary>
sealed class TableGame
{
    const float SecondsPerTap = 1.2f;
    /// <summary>Seconds without a possible tap after which the game counts as stuck.</summary>
    const float MaxIdleSeconds = 15;

    readonly Game game;
    readonly InputSimulator input;
    readonly TableLevel level;
    readonly float timeLimit;
    string? outcome;

    public TableGame(TableSetup setup, int seed)
    {
        game = new() { Random = new(seed) };
        input = new(game);
        timeLimit = setup.Seconds;
        level = game.Root.Add(new TableLevel(setup));
        level.Won += () => outcome = "won";
        level.Lost += () => outcome = "full";
    }

    public record struct Result(string Outcome, int TapCount, double Seconds);

    public Result Play()
    {
        input.WaitUntil(() => !level.IsBusy, timeoutSeconds: 30);
        var player = new TablePlayer(level);
        var startTime = game.Clock.Game;
        var (tapCount, idleSeconds) = (0, 0f);
        while (outcome is null)
        {
            if (game.Clock.Game - startTime > timeLimit) outcome = "out of time";
            else if (idleSeconds > MaxIdleSeconds) outcome = "stuck";
            else if (level.Pieces.FirstOrDefault(IsOffTable) is { } lostPiece) outcome = $"{lostPiece.Name} at {lostPiece.SpacePosition}";
            else if (player.Choose() is { } point)
            {
                input.Tap(point);
                (tapCount, idleSeconds) = (tapCount + 1, 0);
            }
            else idleSeconds += SecondsPerTap;
            input.Wait(SecondsPerTap);
        }
        var result = new Result(outcome, tapCount, game.Clock.Game - startTime);
        level.Destroy();
        input.Wait();
        return result;
    }

    /// <summary>Whether a piece has fallen off the table or sinks into it.</summary>
    bool IsOffTable(DragableObject piece)
    {
        var (trayCenter, traySize) = TableView.Tray;
        var offset = piece.SpacePosition - trayCenter;
        return MathF.Abs(offset.X) > traySize.X / 2 || MathF.Abs(offset.Z) > traySize.Y / 2
            || offset.Y < (level.Table.IsMoving ? -0.1f : piece.Size.Y * 0.4f);
    }
}
