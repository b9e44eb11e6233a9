using Trillium.Engine;
using Trillium.Object3D;

namespace Trillium.Tools;

/// <summary>Plays a game on the real table without a window. The simulated player taps at a constant rate and knows only what is visible.</summary>
sealed class TableGame
{
    const float SecondsPerTap = 1.2f;
    /// <summary>Seconds without a possible tap after which the game counts as stuck.</summary>
    const float MaxIdleSeconds = 15;

    readonly Game game;
    readonly InputSimulator input;
    readonly TableLevel level;
    readonly float seconds;
    string? outcome;

    public TableGame(TableSetup setup, int seed)
    {
        game = new() { Random = new(seed) };
        input = new(game);
        seconds = setup.Seconds;
        level = game.Root.Add(new TableLevel(setup));
        level.Won += () => outcome = "won";
        level.Lost += () => outcome = "full";
    }

    public record struct Result(string Outcome, int Taps, double Seconds);

    public Result Play()
    {
        input.WaitUntil(() => !level.IsBusy, timeout: 30);
        var player = new TablePlayer(level);
        var start = game.Clock.Game;
        var (taps, idleSeconds) = (0, 0f);
        while (outcome is null)
        {
            if (game.Clock.Game - start > seconds) outcome = "out of time";
            else if (idleSeconds > MaxIdleSeconds) outcome = "stuck";
            else if (level.Pieces.FirstOrDefault(IsOffTable) is { } lost) outcome = $"{lost.Name} at {lost.SpacePosition}";
            else if (player.Choose() is { } point)
            {
                input.Tap(point);
                (taps, idleSeconds) = (taps + 1, 0);
            }
            else idleSeconds += SecondsPerTap;
            input.Wait(SecondsPerTap);
        }
        var result = new Result(outcome, taps, game.Clock.Game - start);
        level.Destroy();
        input.Wait();
        return result;
    }

    /// <summary>Whether a piece has fallen off the table or sinks into it.</summary>
    bool IsOffTable(DragableObject piece)
    {
        var (middle, size) = TableView.Tray;
        var offset = piece.SpacePosition - middle;
        return MathF.Abs(offset.X) > size.X / 2 || MathF.Abs(offset.Z) > size.Y / 2
            || offset.Y < (level.Table.IsMoving ? -0.1f : piece.Size.Y * 0.4f);
    }
}
