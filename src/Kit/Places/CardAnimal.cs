using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The animal of a place as the large picture of a card, over whose ribbon it looks. Some places have none.</summary>
public sealed class CardAnimal : Box
{
    /// <summary>The ribbon hides its feet and their shade.</summary>
    const float Sunk = 22;

    readonly AnimalPuppet? animal;

    public CardAnimal(Place place, float zoom = 1.3f) : base("animal")
    {
        if (place.Animal is { } here) animal = Add(new AnimalPuppet(here) { Anchor = Anchor.Bottom, Y = Sunk * zoom, Zoom = zoom });
    }

    public void React(PlaceMood mood) => animal?.React(mood);
}
