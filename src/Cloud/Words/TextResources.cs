namespace Trillium.Cloud;

/// <summary>Lists that come with the cloud: an entry a line, its fields with tabs between them.</summary>
static class Texts
{
    public static List<string[]> Read(string name)
    {
        using var reader = new StreamReader(typeof(Texts).Assembly.GetManifestResourceStream(name)!);
        var entries = new List<string[]>();
        while (reader.ReadLine() is { } line)
            if (line.Length > 0) entries.Add(line.Split('\t'));
        return entries;
    }
}
