using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A simulated store. Each purchase ends with the given result after the given number of seconds.</summary>
sealed class ScriptedStore(PurchaseResult result, float seconds = 0) : IStore
{
    public StoreClosure? Closure => null;
    public string Price(string product) => "FREE";
    public string GetProductId(string product) => product;
    public void Buy(string product, Action<PurchaseResult> callback) => Game.Current.Scope.AfterReal(seconds, () => callback(result));
}
