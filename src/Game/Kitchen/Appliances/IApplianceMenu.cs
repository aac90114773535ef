namespace Corvel.QZB;

/// <summary>Tells which tool the child chose in a menu over the step.</summary>
public interface IApplianceMenu;
