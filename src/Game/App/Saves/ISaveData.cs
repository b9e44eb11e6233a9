namespace Trillium.App;

/// <summary>A block of values that brings a form of its own to be kept in.</summary>
public interface ISaveData
{
    /// <summary>Set by the block at every change, cleared when it is saved.</summary>
    bool DataChanged { get; set; }

    /// <summary>The text to keep.</summary>
    string GetData();

    /// <summary>Takes the kept text back; an empty one when there is none.</summary>
    void SetData(string data);
}
