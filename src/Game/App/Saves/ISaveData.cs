namespace Trillium.App;

/// <summary>A block of values with its own serialization.</summary>
public interface ISaveData
{
    /// <summary>Set by the block after each change, and cleared when it was saved.</summary>
    bool DataChanged { get; set; }

    /// <summary>Serializes the values.</summary>
    string GetData();

    /// <summary>Restores the values. The text is empty if none were saved.</summary>
    void SetData(string data);
}
