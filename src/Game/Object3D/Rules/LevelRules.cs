using System.Text.Json;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Object3D;

/// <summary>The rules for practice games on the 3D table, read from a JSON document such as <c>levels/DefaultLevelData.json</c>.</summary>
sealed class LevelRules
{
    public CustomLevel? Levels { get; private set; }
    public CustomExtraObject? ExtraObjects { get; private set; }

    /// <summary>Reads the rules. If there is an error, logs it and returns the rules read before it.</summary>
    public static LevelRules Read(string text, string sourceName)
    {
        var rules = new LevelRules();
        if (string.IsNullOrWhiteSpace(text)) return rules;
        try
        {
            using var document = JsonDocument.Parse(text, ConfigLoader.LenientOptions);
            foreach (var member in document.RootElement.EnumerateObject())
            {
                if (member.Name == CustomLevel.RootKey) rules.Levels = CustomLevel.CreateCustomLevelFromJson(member.Name, member.Value);
                if (member.Name == CustomExtraObject.RootKey)
                    rules.ExtraObjects = CustomExtraObject.CreateCustomExtraObjectFromJson(member.Name, member.Value);
            }
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException or OverflowException)
        {
            Log.Warn($"{sourceName} is invalid and was only read in part: {error.Message}");
        }
        return rules;
    }
}
