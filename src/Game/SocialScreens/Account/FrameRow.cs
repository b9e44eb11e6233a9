using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows the player's portrait in all available frames, and marks the chosen one.</summary>
sealed class FrameRow : Row
{
    readonly Dictionary<ColorFamily, (Image Mark, LargeAvatar Avatar)> frames = [];

    public FrameRow() : base("frames")
    {
        Gap = 10;
        foreach (var ground in Portrait.Backgrounds)
        {
            var (mark, avatar) = frames[ground] = (new("icons/check") { Anchor = Anchor.BottomRight, Position = new(-22, -22), Size = new(54, 54) },
                new(Portrait.Default) { Anchor = Anchor.Center, Size = new(164, 164) });
            Add(new Control(ground.Name)
            {
                Size = new(164, 164), OnClick = () => Chosen?.Invoke(ground), Children = [avatar, mark, new PressEffect()],
            });
        }
    }

    public event Action<ColorFamily>? Chosen;

    public Portrait Portrait
    {
        set
        {
            foreach (var (ground, (mark, avatar)) in frames)
                (mark.Active, avatar.Portrait) = (ground == value.Background, value with { Background = ground });
        }
    }
}
