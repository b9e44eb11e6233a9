using Trillium.Engine;

namespace Trillium.Tests;

public sealed class ChangedAreasTests
{
    const int Width = 540, Height = 960;
    static readonly (Clip Pixels, ulong Look) meadow = (new(0, 0, Width, Height), 11), flower = (new(100, 200, 173, 90), 22),
        bee = (new(100, 200, 173, 90), 33);

    readonly ChangedAreas changes = new();

    [Fact]
    public void Only_what_looks_different_is_drawn_anew()
    {
        Frame(meadow, flower, bee);
        Assert.Empty(Frame(meadow, flower, bee));
        // The flower now hides the bee.
        AssertAround(flower.Pixels, Frame(meadow, bee, flower));
        AssertAround(flower.Pixels, Frame(meadow, bee));
    }

    [Fact]
    public void Of_a_texture_that_is_drawn_on_only_that_place_is_drawn_anew()
    {
        var patches = new Patches();
        ReadOnlySpan<Vertex> corners = [new(default, default, 0), new(new(Width, 0), default, 0), new(new(Width, Height), default, 0),
            new(new(0, Height), default, 0)];
        Frame(corners);
        Assert.Empty(Frame(corners));
        patches.Change(new(0.21f, 0.21f, 0.48f, 0.38f));
        AssertAround(new(114, 202, 258, 364), Frame(corners));
        Assert.Empty(Frame(corners));

        Clip[] Frame(ReadOnlySpan<Vertex> corners)
        {
            changes.Begin(Width, Height);
            patches.AddTo(changes, meadow.Pixels, corners, meadow.Look);
            return changes.Find().ToArray();
        }
    }

    Clip[] Frame(params ReadOnlySpan<(Clip Pixels, ulong Look)> things)
    {
        changes.Begin(Width, Height);
        foreach (var (pixels, look) in things) changes.Add(pixels, look);
        return changes.Find().ToArray();
    }

    static void AssertAround(in Clip wanted, Clip[] found)
    {
        var area = Assert.Single(found);
        Assert.Equal(wanted, area.Cut(wanted));
        Assert.InRange(area.Size, wanted.Size, wanted.Size * 1.3);
    }
}
