/*
 * Saves pictures as PNG files in the "Sharing" folder under the user's pictures. Without the
 * storage permission SaveImageToLibrary only keeps the picture and its name and asks for
 * permission. The answer reaches OnAuthorizationCallback, which passes it to
 * OnPhotosAuthorization; saving again is up to that listener.
 */
using System.Globalization;
using Corvel.Permissions;

namespace Corvel.Images;

public enum ImageSaveResult
{
    Success,
    Failure,
}

/// <summary>Puts pictures where the user finds them.</summary>
public sealed class NativeImageManager : SingletonComponent<NativeImageManager>
{
    public delegate void SaveResultCallback(ImageSaveResult result);

    public Action<PermissionStatusType>? OnPhotosAuthorization { get; set; }

    /// <summary>Comes in a later frame, once for each picture.</summary>
    public SaveResultCallback? ImageSaveResultCallback { get; set; }

    /// <summary>The picture that waits for a permission: whoever hears of it saves again.</summary>
    public Texture? ImageToSave { get; set; }
    public string? ImageToSaveName { get; set; }

    public override void Clear()
    {
        base.Clear();
        ImageToSave = null;
        ImageToSaveName = null;
    }

    public void SaveImageToLibrary(Texture image, string imageName)
    {
        if (Permissions.Permissions.GetDeviceStatus(PermissionMediaType.Storage) != PermissionStatusType.Granted)
        {
            // Stored before the request, so they are in place when the answer comes. No save
            // result is reported on this way.
            ImageToSave = image;
            ImageToSaveName = imageName;
            Permissions.Permissions.RequestPermission(PermissionMediaType.Storage, Owner.Name, nameof(OnAuthorizationCallback));
            return;
        }
        var result = ImageSaveResult.Success;
        try
        {
            // The time goes down to the second, so two pictures with one name in the same second
            // get the same path.
            string name = string.Create(CultureInfo.InvariantCulture, $"{imageName}{Time.LocalNow:yyyy-MM-dd_HH-mm-ss}.png");
            SaveImage(Path.Combine(Paths.Pictures, "Sharing", name), image);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The picture '{imageName}' was not saved: {e.Message}");
            result = ImageSaveResult.Failure;
        }
        // Failed writes are reported too. Exceptions of other kinds leave the method before this
        // and bring no result.
        MainThread.Post(() => ImageSaveResultCallback?.Invoke(result));
    }

    public static void SaveImage(string filePath, Texture image)
    {
        ArgumentNullException.ThrowIfNull(filePath);
        ArgumentNullException.ThrowIfNull(image);
        SafeFile.Write(filePath, image.ToPng());
    }

    /// <summary>
    /// Called by name with the status as text. TryParse also accepts numbers such as "99", so
    /// IsDefined turns those without a member into Unknown.
    /// </summary>
    [Callable]
    public void OnAuthorizationCallback(string result) =>
        OnPhotosAuthorization?.Invoke(
            Enum.TryParse<PermissionStatusType>(result, out var status) && Enum.IsDefined(status) ? status : PermissionStatusType.Unknown
        );
}
