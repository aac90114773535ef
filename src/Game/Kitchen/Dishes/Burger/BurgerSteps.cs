/*
 * Gives two burger steps their own types without adding behaviour.
 */
namespace Corvel.QZB.Desserts;

public class BurgerSpreadSauceStep : BurgerStep;

public class BurgerAddPattyStep : BurgerAddToppingStep;
