using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Players as others see them, and every flag.</summary>
static class PlayerPictures
{
    public static void Register(Gallery gallery) => gallery.Add("kit-players", Players);

    static Sheet Players()
    {
        string[] names = ["Mirela", "Samir", "Chidi", "Ana", "Elif", "Aiko", "Rosa", "Ahmad", "Tomas", "Noor", "Pavel", "You"];
        var countries = Countries.I.All;
        var sheet = new Sheet("Players");
        foreach (var line in names.Chunk(6))
        {
            sheet.Line("", 150, [.. line.Select((name, i) =>
            {
                var avatar = new Avatar { Size = new(140, 140) };
                avatar.Show(name, countries[(name.Length * 37 + i * 11) % countries.Count].Code, isOwn: name == "You");
                return avatar;
            })]);
        }
        var flags = countries.Select(country => new Box { Size = new(60, 60), Children = [new Flag(country.Code)] });
        foreach (var line in flags.Chunk(15)) sheet.Line("", 60, line);
        return sheet;
    }
}
