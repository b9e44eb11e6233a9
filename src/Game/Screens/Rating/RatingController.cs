using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Opens the store so that the player can rate the game.</summary>
public static class RatingController
{
    static readonly Stored<bool> isRated = new("rate", false, StorageScope.Device);

    /// <summary>Whether there is a store page.</summary>
    public static bool CanRate => Game.Current.Find<IStorePage>() is { IsAvailable: true };

    /// <summary>Whether the player has opened the store to rate the game, or has written feedback.</summary>
    public static bool IsRated() => isRated.Value;
    public static void SetRated() => isRated.Value = true;

    /// <summary>Opens the game's page in the store.</summary>
    public static void Rate()
    {
        GameEventLog.MayShowAdOnReturn = false;
        OnStoreOpened(Game.Current.Find<IStorePage>()?.OpenPage() == true);
    }

    /// <summary>Lets the player rate the game in the store.</summary>
    public static void RequestReview()
    {
        GameEventLog.MayShowAdOnReturn = false;
        Game.Current.Find<IStorePage>()?.RequestReview(OnStoreOpened);
    }

    static void OnStoreOpened(bool wasOpened)
    {
        if (wasOpened) SetRated();
        else NoBrowserNotice.Show(FirebaseRemoteConfigMgr.StorePageUrl);
    }
}
