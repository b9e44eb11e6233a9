using Microsoft.AspNetCore.Http.Features;

namespace Trillium.Server;

/// <summary>Limits how many bytes and pings a client can send over a WebSocket. Otherwise it could send millions of pings, which the WebSocket
/// answers without telling the server.</summary>
sealed class ThrottledUpgrade(IHttpUpgradeFeature upgrade, RateLimiter rateLimiter) : IHttpUpgradeFeature
{
    public bool IsUpgradableRequest => upgrade.IsUpgradableRequest;

    public async Task<Stream> UpgradeAsync() => new ThrottledStream(await upgrade.UpgradeAsync(), rateLimiter);

    sealed class ThrottledStream(Stream stream, RateLimiter rateLimiter) : Stream
    {
        /// <summary>This many pings count as one request. Answering a ping takes much more time than reading it.</summary>
        const double PingsPerRequest = 50;

        /// <summary>First byte of a pong, the answer to a ping.</summary>
        const byte Pong = 0x8A;

        /// <summary>Number of pings answered since the last read.</summary>
        int pingCount;

        public override bool CanRead => true;
        public override bool CanWrite => true;
        public override bool CanSeek => false;
        public override long Length => throw new NotSupportedException();
        public override long Position { get => throw new NotSupportedException(); set => throw new NotSupportedException(); }

        public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default)
        {
            var length = await stream.ReadAsync(buffer, cancellationToken);
            var requests = length / RateLimiter.BytesPerRequest + Interlocked.Exchange(ref pingCount, 0) / PingsPerRequest;
            if (rateLimiter.Charge(requests) is var delay && delay > TimeSpan.Zero)
                await Task.Delay(delay, cancellationToken);
            return length;
        }

        public override ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellationToken = default)
        {
            // Count nothing else: other players cause messages, too, and could make this client wait.
            if (buffer.Span is [Pong, ..]) Interlocked.Increment(ref pingCount);
            return stream.WriteAsync(buffer, cancellationToken);
        }

        public override Task FlushAsync(CancellationToken cancellationToken) => stream.FlushAsync(cancellationToken);

        public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();
        public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
        public override void Flush() => throw new NotSupportedException();
        public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
        public override void SetLength(long value) => throw new NotSupportedException();

        protected override void Dispose(bool disposing) => stream.Dispose();
    }
}
