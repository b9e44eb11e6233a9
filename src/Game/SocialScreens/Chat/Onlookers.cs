using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows the portrait animals of the other members who have written last.</summary>
sealed class Onlookers : Box
{
    const int MaxAnimals = 3;
    const float AnimalDistance = 165, RiseTime = 0.25f, PawOffset = 56;

    static readonly Dictionary<string, Color> furColors = new()
    {
        ["rabbit"] = "#FCEAD4", ["fox"] = "#F99A4B", ["owl"] = "#A97F76", ["panda"] = "#F6F8F3", ["frog"] = "#97D878", ["mouse"] = "#D3C9E6",
        ["bear"] = "#BE8350", ["cat"] = "#FFCB85", ["duckling"] = "#FFE169", ["fawn"] = "#E8B27A", ["hedgehog"] = "#FADBB4", ["raccoon"] = "#D2DBD5",
    };

    readonly Box heads = new() { Anchor = Anchor.Fill, ClipsChildren = true }, paws = new() { Anchor = Anchor.Fill };
    Portrait[] shownPortraits = [];

    public Onlookers() : base("onlookers")
    {
        Size = new(MaxAnimals * AnimalDistance + 20, 150);
        Children = [heads, paws];
    }

    public void Show(IEnumerable<Person> writers)
    {
        Portrait[] portraits = [.. writers.Select(person => person.Portrait).Distinct().Take(MaxAnimals)];
        if (portraits.SequenceEqual(shownPortraits)) return;
        shownPortraits = portraits;
        heads.DestroyChildren();
        paws.DestroyChildren();
        foreach (var (i, portrait) in portraits.Index())
        {
            var x = -10 - (portraits.Length - 1 - i + 0.5f) * AnimalDistance;
            var head = heads.Add(new Image(portrait.LargePicture) { Anchor = Anchor.TopRight, Position = new(x, 250), Size = new(196, 196) });
            head.MoveYTo(98, RiseTime).With(Ease.OutBack).After(0.1f * i);
            foreach (var offset in new[] { -PawOffset, PawOffset })
                paws.Add(new Image("chat/paw") { Anchor = Anchor.BottomRight, Position = new(x + offset, 2), Tint = furColors[portrait.Animal] });
        }
    }
}
