using Corvel.Saving;

namespace Corvel.AgeGates;

/// <summary>When the player was born, as far as it was told.</summary>
public class UserInfo
{
    public static class SaveManagerKeys
    {
        public const string BirthYear = "BIRTHYEAR";
    }

    /// <summary>0: everybody counts as a child.</summary>
    public int AdulthoodAge;
    public int BirthYear;

    public int Age => GetAgeInYears(BirthYear);
    public bool IsUnderage => AdulthoodAge < 1 || Age < 1 || Age < AdulthoodAge;

    public static int GetAgeInYears(int birthYear)
    {
        if (birthYear < 0)
            throw new ArgumentOutOfRangeException(nameof(birthYear), "birthYear cannot be negative.");
        return Math.Max(0, Time.LocalNow.Year - birthYear);
    }

    public void Load(SaveManager? manager) => BirthYear = Needed(manager).Load(SaveManagerKeys.BirthYear, 0);

    public void Save(SaveManager? manager) => Needed(manager).Save(SaveManagerKeys.BirthYear, BirthYear);

    static SaveManager Needed(SaveManager? manager) => manager != null ? manager : throw new ArgumentNullException(nameof(manager));

    public void SaveBirthYear(int year)
    {
        BirthYear = year;
        Save(SaveManager.Instance);
    }
}
