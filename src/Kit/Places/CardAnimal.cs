using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A place's animal as a large picture behind the ribbon of a card. Empty if the place has none.</summary>
public sealed class CardAnimal : Box
{
    /// <summary>The ribbon covers its feet and their shadow.</summary>
    const float HiddenHeight = 22;

    readonly AnimalPuppet? animal;

    public CardAnimal(Place place, float zoom = 1.3f) : base("animal")
    {
        if (place.Animal is { } found) animal = Add(new AnimalPuppet(found) { Anchor = Anchor.Bottom, Y = HiddenHeight * zoom, Zoom = zoom });
    }

    public void React(AnimalMood mood) => animal?.React(mood);
}
