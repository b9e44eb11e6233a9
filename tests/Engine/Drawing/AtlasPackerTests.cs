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
        for (var round = 1; round <= 3000; round++)
        {
            if (taken.Count > 0 && random.Next(5) < 2)
            {
                var (slot, slotHeight) = taken[random.Next(taken.Count)];
                taken.Remove((slot, slotHeight));
                packer.Free(slot);
                Mark(slot, slotHeight, 0);
            }
            int width = random.Next(1, 60), height = random.Next(1, 60);
            if (packer.TryAllocate(width, height) is not { } allocated) continue;
            Mark(allocated, height, round);
            taken.Add((allocated, height));
        }
        foreach (var (slot, _) in taken) packer.Free(slot);

        Assert.Equal(new AtlasSlot(0, 0, side, side), packer.TryAllocate(side, side));

        void Mark(AtlasSlot area, int height, int owner)
        {
            for (var y = area.Y; y < area.Y + height; y++)
            {
                for (var x = area.X; x < area.X + area.Width; x++)
                {
                    if (owner > 0) Assert.Equal(0, owners[x, y]);
                    owners[x, y] = owner;
                }
            }
        }
    }
}
