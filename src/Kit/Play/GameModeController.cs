using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A kind of level: it lays them out and lets the player at them. Home, the second chance, the cards after a level, ads and the way on
/// ask here what is special about it, and get along without the answers that a kind leaves out. What all kinds have in common lies in
/// <see cref="Gameplay"/>, which is told by the kind that its level is won or lost.</summary>
public abstract class GameModeController : Node
{
    /// <summary>The usual reason of a loss: the dock was full.</summary>
    public const string OutOfBoxes = "out_of_boxes";

    /// <summary>What reports call this kind.</summary>
    public abstract string ReportedAs { get; }

    /// <summary>Why its levels are lost, in reports.</summary>
    public virtual string ReasonOfLoss => "lost";

    /// <summary>What screens call the present level.</summary>
    public virtual string Title => $"LEVEL {Gameplay.I.Level}";

    /// <summary>Where it is played. The animal of the place looks over the cards, and its music is heard.</summary>
    public virtual Place Place => Places.I.OfLevel(Gameplay.I.Level);

    /// <summary>The stars collected in the present level; null for a kind that has none.</summary>
    public virtual int? StarCount => null;

    /// <summary>Whether the player has done anything yet. Who leaves before has risked nothing.</summary>
    public virtual bool IsPlayed => true;

    /// <summary>Tells what whoever breaks off the level now has to pay; null for nothing.</summary>
    public virtual string? PriceOfLeaving => null;

    /// <summary>Something is still coming in or being taught: nobody else should ask for attention.</summary>
    public virtual bool IsBusy => false;

    /// <summary>Whether the level may be interrupted now: not while it is laid out, or its end is decided.</summary>
    public virtual bool CanPause => true;

    /// <summary>So little was missing that the card of a lost level says so.</summary>
    public virtual bool IsNearlyWon => false;

    /// <summary>Whether a lost level may go on at all.</summary>
    public virtual bool HasSecondChance => true;

    /// <summary>Whether the card of a won level leads on to another one of the kind; else it leads home.</summary>
    public virtual bool HasNext => true;

    /// <summary>Says why the level stands still, and shows what going on brings; 740 x 420.</summary>
    public virtual Box BuildSecondChance() => new Label("So close!\nGo on from here?", Look.Text with { Size = 52 }) { Size = new(740, 420) };

    /// <summary>What the card after a level shows of the way that the level belongs to, at most 700 x 390. On the road that is how far the next
    /// tiles are; a kind that has nothing to tell leaves it out.</summary>
    public virtual Box? BuildProgress(bool isWon) => null;

    /// <summary>The player wants to begin a level, also anew; it follows when this is true. Where it is refused they are told why here: no heart is
    /// left, say.</summary>
    public virtual bool TryEnter() => true;

    /// <summary>The player may still choose something before the level begins, boosters say.</summary>
    /// <param name="begin">To be called once all is settled; never, if the player thinks better of it.</param>
    public virtual void LetChoose(Action begin) => begin();

    /// <summary>The way into a level of this kind, also anew, from wherever it is asked for.</summary>
    public void Enter(Action begin)
    {
        if (TryEnter()) LetChoose(begin);
    }

    /// <summary>A level is about to begin. Another screen may still be seen, while which the place can be drawn.</summary>
    public virtual void Prepare() { }

    /// <summary>The place comes into sight, and may be so already.</summary>
    public virtual void Show() { }

    /// <summary>Lays the level out in place of the last one; false when there is none that could be played.</summary>
    public abstract bool Load();

    /// <summary>Nobody has touched the level, and it is to begin anew: it comes once more as it is. False for a kind that lays out another.</summary>
    public virtual bool TryDealAgain() => false;

    /// <summary>The combo, a clock: what runs by itself stands still until <see cref="UnPause"/>. Popups alone do not call it.</summary>
    public virtual void Pause() { }

    public virtual void UnPause() { }

    /// <summary>The player has paid to go on with the lost level, and is shown that first. Who keeps levels notes it in this step.</summary>
    public virtual void OnPaid(int coins) { }

    /// <summary>The player may go on with the lost level.</summary>
    public abstract void Revive();

    /// <summary>One was earned in the middle of the level, and is booked: it may be used at once.</summary>
    public virtual void UseBooster(RewardKind booster) { }

    /// <summary>Books a win: from now on the next level is the present one.</summary>
    public virtual void OnWon() { }

    /// <summary>A level was lost, or is begun anew.</summary>
    public virtual void OnLost() { }

    /// <summary>The level is over, or was left for good.</summary>
    public virtual void OnEnded() { }

    /// <summary>The player goes: nothing can be touched any more, but all is still seen.</summary>
    public virtual void Stop() { }

    /// <summary>The same level is about to be laid out anew: what lies there makes room.</summary>
    public virtual void Sweep() => Stop();

    /// <summary>Nobody sees the level and its place any more.</summary>
    public abstract void Unload();
}
