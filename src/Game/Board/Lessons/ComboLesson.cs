using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The lesson on combos: points at the combo bar and explains it.</summary>
public sealed class ComboLesson : Tutorial
{
    protected override IEnumerator<Wait> RunSteps()
    {
        var hasRead = false;
        void OnContinued() => hasRead = true;

        Highlight();
        var shine = new Shine();
        Page.Combo.Insert(1, shine);
        Canvas.Next.Clicked += OnContinued;
        try
        {
            Canvas.Next.Active = true;
            Canvas.SetTutorialText("Keep matching to create Combos and earn more Stars", DefaultPanelBottom);
            Canvas.Hand.PointWithoutTap(PointingHand.FromBelow, Page.Combo);
            yield return Wait.Until(() => hasRead);
        }
        finally
        {
            Canvas.Next.Clicked -= OnContinued;
            shine.Destroy();
        }
    }
}
