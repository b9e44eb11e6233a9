using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows a blossom for each member who has fulfilled a gift request, and a bud for each gift that can still follow.</summary>
sealed class HelperFlowers : Box
{
    const float FlowerWidth = 60;

    readonly Image[] flowers;
    readonly Label countLabel;
    int shownCount;

    public HelperFlowers() : base("helpers")
    {
        Size = new(TeamRules.MaxDonate * FlowerWidth + 110, FlowerWidth);
        flowers = [.. Enumerable.Range(0, TeamRules.MaxDonate).Select(i => new Image("chat/helper-bud")
        {
            Anchor = Anchor.Left, X = (i + 0.5f) * FlowerWidth, Size = new(FlowerWidth, FlowerWidth),
        })];
        Children = [.. flowers, countLabel = new("", Look.Title(Look.Leaf, 44)) { Anchor = Anchor.Right, X = -48 }];
    }

    /// <param name="isAnimated">Whether to animate a new blossom.</param>
    public void Show(int helperCount, bool isAnimated)
    {
        for (var i = 0; i < flowers.Length; i++) flowers[i].Picture = Picture.Find(i < helperCount ? "chat/helper-blossom" : "chat/helper-bud");
        countLabel.Text = $"{Math.Min(helperCount, flowers.Length)}/{flowers.Length}";
        if (isAnimated && helperCount > shownCount && helperCount <= flowers.Length) flowers[helperCount - 1].Appear();
        shownCount = helperCount;
    }
}
