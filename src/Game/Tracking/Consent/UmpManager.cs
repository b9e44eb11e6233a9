using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

/// <summary>Has the player asked for consent while the game loads. The loading waits a little for the answer, not for ever.</summary>
public sealed class UmpManager
{
    const double LongestWait = 2;

    readonly Game game = Game.Current;
    double? end;
    bool isDone;

    static UmpManager I => Game.Current.Get(() => new UmpManager());

    /// <summary>Whether the loading has still to wait. The first call begins to ask.</summary>
    public static bool WaitForConsentIfNeeded() => I.WaitForConsent();

    bool WaitForConsent()
    {
        if (end is null)
        {
            end = game.Clock.Real + LongestWait;
            Ask(game.Find<IConsent>());
        }
        return !isDone && game.Clock.Real < end;
    }

    void Ask(IConsent? consent)
    {
        isDone = consent is null;
        consent?.Update(error =>
        {
            if (error is null) consent.ShowFormIfRequired(Finish);
            else Finish(error);
        });
    }

    void Finish(string? error)
    {
        if (error is not null) Log.Error($"Nobody could be asked for consent: {error}");
        isDone = true;
    }
}
