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

    /// <summary>Whether something waits there, beside that it is new.</summary>
    public Func<bool>? News { get; init; }

    public override string Music => "Picnic";

    public override bool HasNews => News?.Invoke() == true;

    public override void WillPresent() => layer.Open();
    public override void DidDismiss() => layer.Close();
}
