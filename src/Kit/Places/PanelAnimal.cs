using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The animal of a background scene, large and behind the ribbon of a panel. Empty if the scene has no animal.</summary>
public sealed class PanelAnimal : Box
{
    /// <summary>Height of the part that the ribbon covers: the animal's feet and their shadow.</summary>
    const float HiddenHeight = 22;

    readonly AnimalPuppet? animal;

    public PanelAnimal(Place place, float zoom = 1.3f) : base("animal")
    {
        if (place.Animal is { } found) animal = Add(new AnimalPuppet(found) { Anchor = Anchor.Bottom, Y = HiddenHeight * zoom, Zoom = zoom });
    }

    public void React(AnimalMood mood) => animal?.React(mood);
}
