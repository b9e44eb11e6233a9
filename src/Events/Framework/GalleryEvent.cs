using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Event without content, for gallery pictures of the buttons on the home screen.</summary>
sealed class GalleryEvent(string buttonText, int badgeCount = 0, int requiredLevel = 1) : GameEvent(new("picture", "Event"))
{
    public override int LevelRequired => requiredLevel;
    public override bool IsEnableInHomeUI => true;
    protected override string ButtonText => buttonText;
    protected override int BadgeCount => badgeCount;

    protected override Box BuildIcon() => new Icon("icons/weekly");
    protected override void Show() { }
    internal override void ReadConfig() { }
    internal override void Update(DateTime now) { }
}
