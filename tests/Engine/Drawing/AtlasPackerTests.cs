using Trillium.Engine;

namespace Trillium.Tests;

public sealed class AtlasPackerTests
{
    [Fact]
    public void Slots_never_overlap_and_freed_slots_are_reused()
    {
        const int side = 256;
        var random = new Random(3);
        var packer = new AtlasPacker(side, side);
        var taken = new List<(AtlasSlot Slot, int Height)>();
        var owners = new int[side, side];
        for (var turn = 1; turn <= 3000; turn++)
        {
            if (taken.Count > 0 && random.Next(5) < 2)
            {
                var (spot, tall) = taken[random.Next(taken.Count)];
                taken.Remove((spot, tall));
                packer.Free(spot);
                Mark(spot, tall, 0);
            }
            int width = random.Next(1, 60), height = random.Next(1, 60);
            if (packer.TryAllocate(width, height) is not { } place) continue;
            Mark(place, height, turn);
            taken.Add((place, height));
        }
        foreach (var (spot, _) in taken) packer.Free(spot);

        Assert.Equal(new AtlasSlot(0, 0, side, side), packer.TryAllocate(side, side));

        void Mark(AtlasSlot spot, int height, int owner)
        {
            for (var y = spot.Y; y < spot.Y + height; y++)
            {
                for (var x = spot.X; x < spot.X + spot.Width; x++)
                {
                    if (owner > 0) Assert.Equal(0, owners[x, y]);
                    owners[x, y] = owner;
                }
            }
        }
    }
}
