using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>A place where players meet, as a tab of the home screen.</summary>
public sealed class SocialPage : HomePage
{
    readonly SocialLayer layer;

    /// <param name="fromLevel">The level, as the player sees it, that opens it.</param>
    public SocialPage(SocialLayer layer, int fromLevel) : base(layer.Name)
    {
        this.layer = layer;
        NewsFromLevel = fromLevel;
        Children = [layer];
    }

    public override int? NewsFromLevel { get; }

    /// <summary>How many things wait there, beside that it is new.</summary>
    public Func<int>? News { get; init; }

    public override string Music => "Picnic";

    public override int Waiting => News?.Invoke() ?? 0;

    public override void Fill() => layer.Fill();
    public override void WillPresent() => layer.Open();
    public override void DidDismiss() => layer.Close();
}
