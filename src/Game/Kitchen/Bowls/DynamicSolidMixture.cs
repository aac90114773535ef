namespace Corvel.QZB;

/// <summary>Pours like the others, and is drawn by whatever else its template holds.</summary>
public class DynamicSolidMixture : DynamicMixture;
