using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows a blossom for each member who has helped, and a bud for each who still can.</summary>
sealed class HelperFlowers : Box
{
    const float Step = 60;

    readonly Image[] flowers;
    readonly Label count;
    int shownHelpers;

    public HelperFlowers() : base("helpers")
    {
        Size = new(TeamRules.MaxDonate * Step + 110, Step);
        flowers = [.. Enumerable.Range(0, TeamRules.MaxDonate).Select(i => new Image("chat/helper-bud")
        {
            Anchor = Anchor.Left, X = (i + 0.5f) * Step, Size = new(Step, Step),
        })];
        Children = [.. flowers, count = new("", Look.Title(Look.Leaf, 44)) { Anchor = Anchor.Right, X = -48 }];
    }

    /// <param name="isAnimated">Animates the newest blossom.</param>
    public void Show(int helpers, bool isAnimated)
    {
        for (var i = 0; i < flowers.Length; i++) flowers[i].Picture = Picture.Find(i < helpers ? "chat/helper-blossom" : "chat/helper-bud");
        count.Text = $"{Math.Min(helpers, flowers.Length)}/{flowers.Length}";
        if (isAnimated && helpers > shownHelpers && helpers <= flowers.Length) flowers[helpers - 1].Appear();
        shownHelpers = helpers;
    }
}
