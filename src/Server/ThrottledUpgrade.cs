using Microsoft.AspNetCore.Http.Features;

namespace Trillium.Server;

/// <summary>Limits how many bytes a client can send over a WebSocket. Otherwise it could send millions of pings, which the WebSocket answers without
/// telling the server.</summary>
sealed class ThrottledUpgrade(IHttpUpgradeFeature upgrade, RateLimiter rateLimiter) : IHttpUpgradeFeature
{
    public bool IsUpgradableRequest => upgrade.IsUpgradableRequest;

    public async Task<Stream> UpgradeAsync() => new ThrottledStream(await upgrade.UpgradeAsync(), rateLimiter);

    sealed class ThrottledStream(Stream stream, RateLimiter rateLimiter) : Stream
    {
        public override bool CanRead => true;
        public override bool CanWrite => true;
        public override bool CanSeek => false;
        public override long Length => throw new NotSupportedException();
        public override long Position { get => throw new NotSupportedException(); set => throw new NotSupportedException(); }

        public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default)
        {
            var length = await stream.ReadAsync(buffer, cancellationToken);
            if (rateLimiter.Charge(length / RateLimiter.BytesPerRequest) is var delay && delay > TimeSpan.Zero)
                await Task.Delay(delay, cancellationToken);
            return length;
        }

        public override ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellationToken = default) =>
            stream.WriteAsync(buffer, cancellationToken);
        public override Task FlushAsync(CancellationToken cancellationToken) => stream.FlushAsync(cancellationToken);

        public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();
        public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
        public override void Flush() => throw new NotSupportedException();
        public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
        public override void SetLength(long value) => throw new NotSupportedException();

        protected override void Dispose(bool disposing) => stream.Dispose();
    }
}
