using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows a <see cref="SocialLayer"/> as a tab of the home screen.</summary>
public sealed class SocialPage : HomePage
{
    readonly SocialLayer layer;

    /// <param name="fromLevel">Level from which a dot on the tab announces the page, counted from 1.</param>
    public SocialPage(SocialLayer layer, int fromLevel) : base(layer.Name)
    {
        this.layer = layer;
        NewContentLevel = fromLevel;
        Children = [layer];
    }

    public override int? NewContentLevel { get; }

    /// <summary>Returns the number of new things on the page, shown on its tab.</summary>
    public Func<int>? GetBadgeCount { get; init; }

    public override string Music => "Picnic";

    public override int BadgeCount => GetBadgeCount?.Invoke() ?? 0;

    public override void PrepareContent() => layer.Prefill();
    public override void WillPresent() => layer.Open();
    public override void DidDismiss() => layer.Close();
}
