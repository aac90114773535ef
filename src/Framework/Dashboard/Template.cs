namespace Corvel.Debugging.Dashboard;

/// <summary>Copies of the window's templates. They arrive in a later frame; releasing the handle destroys them.</summary>
static class Template
{
    public const string Extension = ".template.xml";

    public static AssetHandle Copy(string key, Transform? parent, Action<SceneObject> ready)
    {
        var handle = Assets.CopyByKey(key, parent);
        handle.Completed += _ =>
        {
            if (!handle.IsValid)
                return;
            if (handle.Result is SceneObject made)
                ready(made);
            else
                Log.Exception(new InvalidOperationException(handle.Error));
        };
        return handle;
    }
}
