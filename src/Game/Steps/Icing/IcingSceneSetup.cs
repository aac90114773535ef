namespace Corvel.QZB;

public class IcingSceneSetup : RevealingSceneSetup;
