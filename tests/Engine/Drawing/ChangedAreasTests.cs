using Trillium.Engine;

namespace Trillium.Tests;

public sealed class ChangedAreasTests
{
    const int Width = 540, Height = 960;
    static readonly (PixelRect Pixels, ulong Hash) meadow = (new(0, 0, Width, Height), 11), flower = (new(100, 200, 173, 90), 22),
        bee = (new(100, 200, 173, 90), 33);

    readonly ChangedAreas changes = new();

    [Fact]
    public void Only_changed_areas_are_redrawn()
    {
        FindChangesSinceLastCall(meadow, flower, bee);
        Assert.Empty(FindChangesSinceLastCall(meadow, flower, bee));
        // The same pictures in another order: the flower now hides the bee.
        AssertSingleAreaAround(flower.Pixels, FindChangesSinceLastCall(meadow, bee, flower));
        AssertSingleAreaAround(flower.Pixels, FindChangesSinceLastCall(meadow, bee));
    }

    [Fact]
    public void Drawing_on_a_texture_redraws_only_the_changed_part()
    {
        var tiles = new TextureTiles();
        ReadOnlySpan<Vertex> corners = [new(default, default, 0), new(new(Width, 0), default, 0), new(new(Width, Height), default, 0),
            new(new(0, Height), default, 0)];
        FindChangesSinceLastCall(corners);
        Assert.Empty(FindChangesSinceLastCall(corners));
        tiles.MarkChanged(new(0.21f, 0.21f, 0.48f, 0.38f));
        AssertSingleAreaAround(new(114, 202, 258, 364), FindChangesSinceLastCall(corners));
        Assert.Empty(FindChangesSinceLastCall(corners));

        PixelRect[] FindChangesSinceLastCall(ReadOnlySpan<Vertex> corners)
        {
            changes.Begin(Width, Height);
            tiles.AddTo(changes, meadow.Pixels, corners, meadow.Hash);
            return changes.Find().ToArray();
        }
    }

    PixelRect[] FindChangesSinceLastCall(params ReadOnlySpan<(PixelRect Pixels, ulong Hash)> quads)
    {
        changes.Begin(Width, Height);
        foreach (var (pixels, hash) in quads) changes.Add(pixels, hash);
        return changes.Find().ToArray();
    }

    static void AssertSingleAreaAround(in PixelRect expected, PixelRect[] found)
    {
        var area = Assert.Single(found);
        Assert.Equal(expected, area.Intersect(expected));
        Assert.InRange(area.PixelCount, expected.PixelCount, expected.PixelCount * 1.3);
    }
}
