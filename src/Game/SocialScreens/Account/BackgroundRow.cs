using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows the player's portrait on each available background, and marks the chosen one.</summary>
sealed class BackgroundRow : Row
{
    readonly Dictionary<ColorFamily, (Image Mark, LargeAvatar Avatar)> avatars = [];

    public BackgroundRow() : base("frames")
    {
        Gap = 10;
        foreach (var background in Portrait.Backgrounds)
        {
            var (mark, avatar) = avatars[background] = (
                new("icons/check") { Anchor = Anchor.BottomRight, Position = new(-22, -22), Size = new(54, 54) },
                new(Portrait.Default) { Anchor = Anchor.Center, Size = new(164, 164) });
            Add(new Control(background.Name)
            {
                Size = new(164, 164), OnClick = () => Chosen?.Invoke(background), Children = [avatar, mark, new PressEffect()],
            });
        }
    }

    public event Action<ColorFamily>? Chosen;

    public Portrait Portrait
    {
        set
        {
            foreach (var (background, (mark, avatar)) in avatars)
                (mark.Active, avatar.Portrait) = (background == value.Background, value with { Background = background });
        }
    }
}
