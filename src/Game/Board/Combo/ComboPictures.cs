using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

static class ComboPictures
{
    public static void Hang(Gallery gallery)
    {
        foreach (var combo in new[] { 1, 5, 20 }) gallery.Add($"combo-{combo}", () => Matches(combo));
    }

    static IEnumerator<Wait> Matches(int combo)
    {
        var bar = new ComboBar { Y = 160 };
        Player.Current.Root.Add(new Canvas { Children = [new Backdrop("glade"), bar] });
        bar.ResetNewGame(2);
        for (var i = 1; i < combo; i++)
        {
            yield return Wait.Seconds(0.8f);
            bar.OnMatchCombined(new(540, 1370));
        }
        yield return Wait.Seconds(0.5f);
    }
}
