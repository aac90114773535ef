/*
 * Mirrors texture coordinates on a copy of a mesh, or fills a mesh's vertex colours in place.
 */
namespace Corvel.Extensions;

public static class MeshExtensions
{
    /// <summary>
    /// Both channels are included in the range. A start above the end passes the checks but runs no
    /// loop, so the copy comes back unmirrored.
    /// </summary>
    public static Mesh MirrorU(this Mesh self, int startChannel = 0, int endChannel = 0)
    {
        Need.Alive(self, nameof(self));
        if (startChannel is < 0 or > 7)
            throw new ArgumentOutOfRangeException(nameof(startChannel));
        if (endChannel is < 0 or > 7)
            throw new ArgumentOutOfRangeException(nameof(endChannel));
        var copy = EngineObject.Copy(self);
        using var lease = Pooled<Vector2>.Borrow(out var uvs);
        for (int channel = startChannel; channel <= endChannel; channel++)
        {
            copy.GetUv(channel, uvs);
            // U is flipped around 0.5, so 0.25 becomes 0.75; V stays.
            for (int i = 0; i < uvs.Count; i++)
                uvs[i] = new Vector2(1 - uvs[i].X, uvs[i].Y);
            if (uvs.Count > 0)
                copy.SetUv(channel, uvs);
        }
        return copy;
    }

    public static void SetVertexColors(this Mesh self, Color color)
    {
        Need.Alive(self, nameof(self));
        self.Fill(color);
    }
}
