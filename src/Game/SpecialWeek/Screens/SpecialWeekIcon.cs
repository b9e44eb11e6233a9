using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The picture of the current feast on its button at home. It changes with the feast, because the button is created only once.</summary>
sealed class SpecialWeekIcon : Icon
{
    SpecialWeekType? shown;

    public SpecialWeekIcon() : base(SpecialWeekType.All[0].Icon) { }

    protected override void OnCreate() => Scope.Every(1, Refresh);

    protected override void OnEnable() => Refresh();

    void Refresh()
    {
        if (SpecialWeekManager.I.MasterData?.Type is not { } type || type == shown) return;
        shown = type;
        Picture = Picture.Find(type.Icon);
    }
}
