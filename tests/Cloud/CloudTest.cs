using Trillium.Cloud;

namespace Trillium.Tests;

/// <summary>Players who share a cloud. Derived tests run elsewhere, and must come out the same.</summary>
public abstract class CloudTest : IDisposable
{
    readonly Lazy<IPlace> place;

    protected CloudTest() => place = new(() => Open(Settings, Time));

    protected virtual CloudSettings Settings => new();
    protected virtual TimeProvider Time => TimeProvider.System;

    protected virtual IPlace Open(CloudSettings settings, TimeProvider time) => new MemoryPlace(settings, time);

    private protected Device Open(DeviceKey? key = null) => new(place.Value.Open, key);

    private protected ILine Connect(Action<Fields> tell) => place.Value.Connect(tell);

    public void Dispose()
    {
        if (place.IsValueCreated) place.Value.Dispose();
        GC.SuppressFinalize(this);
    }
}
