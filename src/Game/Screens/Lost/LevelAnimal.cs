using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The animal of the place in which the level is played, large enough for a card. Some places have none.</summary>
public sealed class LevelAnimal : Box
{
    readonly AnimalPuppet? animal;

    public LevelAnimal(float zoom = 1.3f) : base("animal")
    {
        if (Places.I.OfLevel(GameData.GetCurrentLevel() + 1).Animal is { } here)
            animal = Add(new AnimalPuppet(here) { Anchor = Anchor.Bottom, Zoom = zoom });
    }

    public void React(PlaceMood mood) => animal?.React(mood);
}
