using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A loading indicator: a flower that opens and closes petal by petal.</summary>
public sealed class LoadingFlower : IconPuppet
{
    public LoadingFlower() : base("loading", Flower())
    {
        var clip = new AnimationClip("Anim_LoadingAds", 2.4f)
            .Turn("flower", (0, 0), (2.4f, 120))
            .Scale("heart", (0, 1), (0.6f, 1.15f), (1.2f, 1), (1.8f, 1.15f), (2.4f, 1));
        string[] petals = ["first", "second", "third"];
        for (var i = 0; i < petals.Length; i++)
        {
            var start = 0.2f * i;
            clip.Scale(petals[i], (start, 0.35f), (start + 0.45f, 1, Ease.OutBack), (start + 1.4f, 1), (start + 1.8f, 0.35f, Ease.InBack));
        }
        Animations = [clip];
    }

    protected override void OnCreate() => Play("Anim_LoadingAds", loops: true);

    static Box Flower() => new("flower")
    {
        Anchor = Anchor.Center,
        Children =
        [
            CreatePetal("first", 0), CreatePetal("second", 120), CreatePetal("third", 240),
            new Image("effects/win-heart") { Name = "heart", Anchor = Anchor.Center, Size = new(44, 44) },
        ],
    };

    /// <summary>Creates a petal whose lower end stays at the middle of the flower.</summary>
    static Image CreatePetal(string name, float angle) => new("effects/petal-rose")
    {
        Name = name, Anchor = Anchor.Center, Pivot = new(0.5f, 0.96f), Rotation = angle, Size = new(58, 58),
    };
}
