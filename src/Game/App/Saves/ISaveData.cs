namespace Trillium.App;

/// <summary>A block of values with its own serialization, saved by <see cref="SaveGameManager"/>.</summary>
public interface ISaveData
{
    /// <summary>Whether there are unsaved changes. Reset by <see cref="SaveGameManager"/>.</summary>
    bool DataChanged { get; set; }

    /// <summary>Serializes the values.</summary>
    string GetData();

    /// <summary>Restores the values. The text is empty if none were saved or if they cannot be read.</summary>
    void SetData(string data);
}
