using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The animal of the current background scene, which sits on a button.</summary>
sealed class ButtonAnimal : Box
{
    /// <summary>Zoom of the animal. Its own size is not used, because it depends on the animal's distance in the background scene.</summary>
    const float AnimalZoom = 1.08f;

    /// <summary>Position of the animal's feet, relative to the middle of the button's upper edge.</summary>
    const float OffsetX = 152, OffsetY = 27;

    readonly PushButton button;

    public ButtonAnimal(PushButton button, Animal? animal) : base("host")
    {
        (this.button, Anchor, Animal) = (button, button.Anchor, animal);
        UpdatePosition();
    }

    public Animal? Animal
    {
        set
        {
            DestroyChildren();
            if (value is null) return;
            Add(new SoftShadow { Anchor = Anchor.Center, Size = new(150, 14), Y = 2, Tint = Look.Honey.Deep.WithAlpha(0.55f) });
            Add(new AnimalPuppet(value with { Zoom = AnimalZoom })
            {
                Anchor = Anchor.Center, Y = value.SpaceBelowBody * AnimalZoom, HasShadow = false,
            });
        }
    }

    protected override void OnFrame() => UpdatePosition();

    void UpdatePosition() => Position = button.Position + new Vector2(OffsetX, (OffsetY - button.Height / 2) * button.Scale.Y + button.FaceY);
}
