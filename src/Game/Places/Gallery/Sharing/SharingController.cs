using Corvel.Images;
using Corvel.Localization.Services;
using Corvel.Permissions;

namespace Corvel.QZB;

/// <summary>Puts a picture of the game where the family finds it, and says how that went.</summary>
public static class SharingController
{
    public const string PHOTOS_RESTRICTION_TEXT = "PHOTOS_RESTRICTION_TEXT_ANDROID";
    public const string SAVED_TO_PHOTO_LIBRARY_KEY = "SAVED_TO_PHOTO_LIBRARY";

    public static void AddToPhotoLibrary(Texture picture, string nameKey)
    {
        string name = CoreServices.Get<ILocalizationService>()?.GetText(nameKey, nameKey) ?? "";
        var library = NativeImageManager.Instance;
        library.ImageSaveResultCallback = OnPictureSaved;
        library.OnPhotosAuthorization = AuthorizationCallback;
        library.SaveImageToLibrary(picture, name);
    }

    static void OnPictureSaved(ImageSaveResult result)
    {
        NativeImageManager.Instance.ImageSaveResultCallback = null;
        GenericFunctions.ShowMessageBox(
            result == ImageSaveResult.Success ? SAVED_TO_PHOTO_LIBRARY_KEY : PHOTOS_RESTRICTION_TEXT,
            "",
            isDark: true
        );
    }

    static void AuthorizationCallback(PermissionStatusType status)
    {
        var library = NativeImageManager.Instance;
        library.OnPhotosAuthorization = null;
        if (status == PermissionStatusType.Granted && library.ImageToSave is { } picture)
            AddToPhotoLibrary(picture, library.ImageToSaveName ?? "");
        else
            GenericFunctions.ShowMessageBox(PHOTOS_RESTRICTION_TEXT, "", isDark: true);
    }
}
