namespace Trillium.Events;

/// <summary>Presents for the places of a race: a picture for the standings, and the matching skin of the gift box.</summary>
static class Presents
{
    static readonly (string Picture, string Skin)[] all =
        [("icons/gift-red", "Red_Gift"), ("kit/gift", "Purple_Gift"), ("icons/offer-blue", "Blue_Gift")];

    public static string GetPicture(int place) => Get(place).Picture;
    public static string GetSkin(int place) => Get(place).Skin;

    static (string Picture, string Skin) Get(int place) => all[Math.Min(place, all.Length) - 1];
}
