using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

/// <summary>Asks the player for consent to analytics while the game loads. Loading waits for the answer, but only for a limited time.</summary>
public sealed class UmpManager
{
    const double MaxWaitTime = 2;

    readonly Game game = Game.Current;
    double? deadline;
    bool isDone;

    static UmpManager I => Game.Current.Get(() => new UmpManager());

    /// <summary>Returns whether loading has to wait for the player's answer. The first call asks the player, if necessary.</summary>
    public static bool WaitForConsentIfNeeded() => I.BeginOrContinueWait();

    bool BeginOrContinueWait()
    {
        if (deadline is null)
        {
            deadline = game.Clock.Real + MaxWaitTime;
            Ask(game.Find<IConsent>());
        }
        return !isDone && game.Clock.Real < deadline;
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
        if (error is not null) Log.Error($"Cannot ask for consent: {error}");
        isDone = true;
    }
}
