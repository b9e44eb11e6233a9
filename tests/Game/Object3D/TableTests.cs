using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;

namespace Trillium.Tests;

public sealed class TableTests
{
    readonly Game game = new() { Random = new(1) };
    readonly InputSimulator input;
    string result = "";

    public TableTests() => input = new(game);

    TableLevel CreateLevel(TableSetup setup)
    {
        var level = game.Root.Add(new TableLevel(setup));
        level.Won += () => result += "won";
        level.Lost += () => result += "lost";
        Assert.True(input.WaitUntil(() => level is { IsBusy: false, Table.IsMoving: false }, timeoutSeconds: 30));
        return level;
    }

    [Theory]
    [InlineData(null)]
    [InlineData(ExtraObjectType.HiddenObject)]
    [InlineData(ExtraObjectType.LinkedObject)]
    public void Taking_all_triples_wins_the_level(ExtraObjectType? obstacle)
    {
        var level = CreateLevel(new() { Triples = 3, ObstacleShares = obstacle is { } kind ? [new(kind, 40)] : [] });
        Assert.Equal(obstacle is null ? 0 : obstacle == ExtraObjectType.LinkedObject ? 1 : 3, level.Pieces.Sum(piece => piece.ExtraObjects.Count));
        while (level.Pieces.Count > 0)
        {
            Assert.True(level.Tap(level.Pieces.First(piece => !piece.IsCovered)));
            input.Wait(3);
        }
        Assert.Equal("won", result);
    }

    [Theory]
    [InlineData(0.15f, 1)]
    [InlineData(0.4f, 2)]
    public void Second_half_of_a_double_click_does_not_take_the_piece_below(float seconds, int takenCount)
    {
        var level = CreateLevel(new() { Layout = MahjongMapCreator.FindLayout("star", 14) });
        var point = level.Table.Camera.ToCanvas(level.Pieces.First(piece => !piece.IsCovered).SpacePosition);
        input.Tap(point);
        input.Wait(seconds);
        input.Tap(point);
        Assert.Equal(takenCount, level.Holder.Pieces.Count);
    }

    [Fact]
    public void Seven_different_pieces_lose_the_level_and_a_revive_returns_three()
    {
        var level = CreateLevel(new() { Triples = 8 });
        while (result == "")
        {
            Assert.True(level.Tap(level.Pieces.First(piece => !piece.IsCovered
                && level.Holder.Pieces.All(docked => docked.Tile.FaceIndex != piece.FaceIndex))));
            input.Wait(3);
        }
        Assert.Equal("lost", result);
        Assert.Equal(DockSize.Default, level.Holder.Pieces.Count);

        level.Revive();
        Assert.True(input.WaitUntil(() => !level.Table.IsMoving));
        Assert.Equal((20, 4), (level.Pieces.Count, level.Holder.Pieces.Count));
        Assert.All(level.Pieces, piece => Assert.True(MathF.Abs(piece.Position.X) < 4 && piece.Position.Z > -4.1f));
    }

    [Fact]
    public void Revive_frees_three_slots_even_if_a_linked_pair_came_with_one_free_slot_left()
    {
        var level = CreateLevel(new() { Triples = 8, ObstacleShares = [new(ExtraObjectType.LinkedObject, 40)] });
        var linked = level.Pieces.First(piece => piece is { IsCovered: false, Link: { } link } && link.GetOther(piece).FaceIndex != piece.FaceIndex);
        int[] linkedFaces = [linked.FaceIndex, linked.Link!.GetOther(linked).FaceIndex];
        while (level.Holder.Pieces.Count < DockSize.Default - 1)
        {
            Assert.True(level.Tap(level.Pieces.First(piece => piece is { IsCovered: false, Link: null } && !linkedFaces.Contains(piece.FaceIndex)
                && level.Holder.Pieces.Count(docked => docked.Tile.FaceIndex == piece.FaceIndex) < 2)));
            input.Wait(3);
        }
        Assert.True(level.Tap(linked));
        input.Wait(3);
        Assert.Equal(("lost", DockSize.Max), (result, level.Holder.Pieces.Count));
        level.Revive();
        Assert.Equal(DockSize.Default - 3, level.Holder.Pieces.Count);
    }

    [Theory]
    [InlineData("magnet")]
    [InlineData("lightning")]
    [InlineData("player")]
    public void Second_piece_of_a_linked_pair_remains_in_play_exactly_once(string takenBy)
    {
        var level = CreateLevel(new() { Triples = 8, ObstacleShares = [new(ExtraObjectType.LinkedObject, 40)] });
        var piece = level.Pieces.First(piece => piece is { IsCovered: false, Link: not null });
        var other = piece.Link!.GetOther(piece);
        var isOtherTaken = takenBy == "player";
        if (isOtherTaken) Assert.True(level.Tap(piece));
        else if (takenBy == "magnet") piece.OnUseForThunder();
        else piece.Despawn();
        input.Wait(4);
        Assert.Equal(!isOtherTaken, level.Pieces.Contains(other));
        Assert.Equal(isOtherTaken, level.Holder.Pieces.Any(docked => docked.Tile == other));
        Assert.True(other is { IsActive: true, Link: null, Scale: > 0.5f });
        Assert.Equal(!isOtherTaken, other.HasPhysics);
        Assert.Equal(3, level.Table.Children.OfType<LinkedObject>().Count());
    }

    [Theory]
    [InlineData(1, 0, true)]
    [InlineData(30, 0, true)]
    [InlineData(30, 300, false)]
    public void Piece_is_taken_after_a_press_of_any_length_unless_it_ends_far_away(int frameCount, float distance, bool isTaken)
    {
        var level = CreateLevel(new() { Triples = 2 });
        var piece = level.Pieces.First(piece => !piece.IsCovered);
        var point = level.Table.Camera.ToCanvas(piece.Position) + new Vector2(0, 20);
        input.Drag(point, point + new Vector2(distance, 0), frameCount);
        Assert.Equal(!isTaken, level.Pieces.Contains(piece));
    }

    [Fact]
    public void Magnet_completes_the_triple_of_a_docked_piece_and_undo_returns_a_piece()
    {
        var level = CreateLevel(new() { Triples = 8 });
        level.Tap(level.Pieces.First(piece => !piece.IsCovered));
        input.Wait(1);
        level.FetchTriple();
        // While the magnet pulls pieces, none can be taken.
        Assert.DoesNotContain(level.Pieces.ToList(), level.Tap);
        input.Wait(3);
        Assert.Equal((21, 0), (level.Pieces.Count, level.Holder.Pieces.Count));

        level.Tap(level.Pieces.First(piece => !piece.IsCovered));
        input.Wait(1);
        Assert.True(level.Holder.CanReturn);
        level.ReturnPieces(1);
        input.Wait(5);
        Assert.Equal((21, 0), (level.Pieces.Count, level.Holder.Pieces.Count));
        Assert.All(level.Pieces, piece => Assert.True(piece.HasPhysics && piece.Position.Z > -4.1f));
    }

    [Fact]
    public void Pieces_pulled_by_the_magnet_still_count_when_the_time_is_up()
    {
        var level = CreateLevel(new() { Triples = 1 });
        level.FetchTriple();
        level.OnTimeUp();
        input.Wait(3);
        Assert.Equal("won", result);
    }

    [Fact]
    public void Frozen_clock_stops_and_the_end_of_the_time_is_reported_once()
    {
        var clock = game.Root.Add(new Canvas()).Add(new ClockController());
        var timeUpCount = 0;
        clock.TimeUp += () => timeUpCount++;
        clock.Init(62);
        clock.IsPause = false;
        clock.StartFreeze();
        for (var i = 0; i < 99; i++) clock.Step(0.1f);
        Assert.Equal((62, 3), (clock.RemainTime, clock.StarCount));
        clock.Step(0.2f);
        clock.Step(32);
        Assert.Equal((30, 1), (clock.RemainTime, clock.StarCount));
        for (var i = 0; i < 5; i++) clock.Step(20);
        Assert.Equal((0, 1), (clock.RemainTime, timeUpCount));
    }

    [Fact]
    public void Clock_stops_while_another_window_has_the_focus()
    {
        var clock = game.Root.Add(new Canvas()).Add(new ClockController());
        clock.Init(60);
        clock.IsPause = false;
        game.Step(1, new() { IsInBackground = true });
        game.Step(1, new() { IsInBackground = true });
        Assert.Equal(60, clock.RemainTime);
        game.Step(1, new());
        Assert.True(clock.RemainTime < 60);
    }

    [Theory]
    [InlineData("pyramid", 4)]
    [InlineData("pyramid", 6)]
    [InlineData("rectangle", 3)]
    [InlineData("pyramid2", 5)]
    public void Enlarged_pieces_lie_flat_and_each_free_one_can_be_tapped(string type, int layers)
    {
        var layout = new Dictionary<string, string> { ["type"] = type, ["layer"] = $"{layers}", ["row"] = "6", ["column"] = "6" };
        var level = CreateLevel(new() { Layout = layout });
        Assert.All(level.Pieces, piece => Assert.True(piece.TempRatio > 1 && piece.Up.Y > 0.98f));
        var free = level.Pieces.Where(piece => level.Table.FindCovering(piece) is null).ToList();
        Assert.NotEmpty(free);
        Assert.All(free, piece => Assert.Equal(piece, level.Table.GetPieceAt(level.Table.Camera.ToCanvas(piece.Position))));
    }

    [Fact]
    public void Piece_that_lies_upside_down_on_another_one_is_free()
    {
        var level = CreateLevel(new() { Triples = 1 });
        var (lower, upper) = (level.Pieces[0], level.Pieces[1]);
        level.Pieces[2].HasPhysics = false;
        lower.Rotation = Quaternion.Identity;
        (upper.Position, upper.Rotation) = (lower.Position + new Vector3(0, 0.95f * lower.Size.Y, 0), Rotations.FromDegrees(180, 0, 0));
        Assert.Equal((upper, null), (level.Table.FindCovering(lower), level.Table.FindCovering(upper)));
    }

    [Theory]
    [InlineData("", 1, 1)]
    [InlineData("star", 1, 0.984886f)]
    [InlineData("rectangle", 1, 0.861775f)]
    [InlineData("pyramid", 6, 1.149033f)]
    [InlineData("pyramid", 4, 1.25f)]
    public void Layout_is_scaled_to_fit_into_the_tray(string type, int layers, float expectedRatio)
    {
        var cells = MahjongMapCreator.GetMaps(new Dictionary<string, string> { ["type"] = type, ["layer"] = $"{layers}" });
        var (positions, ratio) = MahjongMapSpawnObjectManager.GetRealPositionMaps(cells, TableView.Tray);
        Assert.Equal(expectedRatio, ratio, 0.0001f);
        Assert.All(positions, position => Assert.True(MathF.Abs(position.X) < 3.75f && MathF.Abs(position.Z - 1.3f) < 5.35f));
    }
}
