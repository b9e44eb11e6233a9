namespace Trillium.Engine;

/// <summary>Pixels on their way to the graphics card, some rows a frame.</summary>
sealed class Delivery(Print print, Raster raster, Sheet sheet, Spot spot)
{
    int sent;

    /// <summary>Sends as many rows as the allowance lets it, at least one; true when the print is complete.</summary>
    public bool Advance(ref int pixels)
    {
        var rows = Math.Clamp(pixels / raster.Width, 1, raster.Height - sent);
        sheet.Write(spot.X, spot.Y + sent, raster.Width, rows, raster.Row(sent));
        sent += rows;
        pixels -= rows * raster.Width;
        if (sent < raster.Height) return false;
        print.Receive(sheet, spot, raster);
        raster.Dispose();
        return true;
    }
}
