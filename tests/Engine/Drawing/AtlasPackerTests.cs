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
        var allocations = new List<(AtlasSlot Slot, int Height)>();
        var owners = new int[side, side];
        for (var round = 1; round <= 3000; round++)
        {
            if (allocations.Count > 0 && random.Next(5) < 2)
            {
                var (slot, slotHeight) = allocations[random.Next(allocations.Count)];
                allocations.Remove((slot, slotHeight));
                packer.Free(slot);
                SetOwner(slot, slotHeight, 0);
            }
            int width = random.Next(1, 60), height = random.Next(1, 60);
            if (packer.TryAllocate(width, height) is not { } allocated) continue;
            SetOwner(allocated, height, round);
            allocations.Add((allocated, height));
        }
        foreach (var (slot, _) in allocations) packer.Free(slot);

        Assert.Equal(new AtlasSlot(0, 0, side, side), packer.TryAllocate(side, side));

        void SetOwner(AtlasSlot slot, int height, int owner)
        {
            for (var y = slot.Y; y < slot.Y + height; y++)
            {
                for (var x = slot.X; x < slot.X + slot.Width; x++)
                {
                    if (owner > 0) Assert.Equal(0, owners[x, y]);
                    owners[x, y] = owner;
                }
            }
        }
    }
}
