namespace Corvel.QZB.Extensions;

public static class GameObjectExtensions
{
    /// <summary>Fades every material of a tree.</summary>
    public static void ChangeShaderMainColorAlpha(this SceneObject self, float alpha)
    {
        if (self == null)
            throw new ArgumentNullException(nameof(self));
        foreach (var child in self.Children)
            child.ChangeShaderMainColorAlpha(alpha);
        if (self.Get<Renderer>() is not { } painter)
            return;
        foreach (var material in painter.OwnMaterials)
            if (material != null && material.Has("_Color"))
                material.Color = material.Color.WithAlpha(alpha);
    }
}
