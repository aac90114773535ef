/*
 * Holds the public ID in memory and in the stored user data: LoadData reads it, and SavePublicId
 * sets both.
 */
using Corvel.UserData;

namespace Corvel.Saving.Cloud;

/// <summary>Under which name the account server knows the player.</summary>
public sealed class CloudUserData : LoadUserData<CloudUserData>
{
    public const string PublicSaveKey = "CloudSaveId";
    const string Tag = "CloudUserData";

    public string PublicId { get; private set; } = "";

    public override void LoadData()
    {
        // An ID already held, such as one from SavePublicId, is not replaced by the stored one.
        if (PublicId.Length == 0)
            PublicId = LoadString(PublicSaveKey);
        Zizorada.Log(Tag, PublicId.Length == 0 ? "No Public ID was located in User Data." : "Loaded Public ID: " + PublicId);
    }

    public void SavePublicId(string value)
    {
        PublicId = value;
        UserDataManager.SaveString(PublicSaveKey, value);
    }

    /// <summary>
    /// Does nothing outside development builds, and PublicId in memory keeps its value.
    /// </summary>
    public static void RemovePublicId()
    {
        if (BuildInfo.IsDevelopmentBuild)
            UserDataManager.Remove(PublicSaveKey);
    }
}
