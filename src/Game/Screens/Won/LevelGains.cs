namespace Trillium.Screens;

/// <summary>What a won level brought, for the screens that show it.</summary>
public readonly record struct LevelGains(int Stars, bool WasPiggyBankFull);
