namespace Corvel.QZB;

public class LunchboxBasicFreezer : LunchboxFreezer;
