/*
 * Adds nothing to PlatePlace but a type of its own, by which DessertDisplay finds the places of
 * cookies.
 */
namespace Corvel;

public class DessertDisplayItem : PlatePlace;
