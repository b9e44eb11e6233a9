using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Answers each purchase with the given result.</summary>
sealed class ScriptedStore(Purchase answer, float seconds = 0) : IStore
{
    public StoreClosure? Closed => null;
    public string Price(string product) => "FREE";
    public string GetProductId(string product) => product;
    public void Buy(string product, Action<Purchase> answered) => Game.Current.Scope.AfterReal(seconds, () => answered(answer));
}
