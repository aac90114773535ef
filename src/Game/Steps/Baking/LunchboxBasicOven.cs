/*
 * A LunchboxOven under a type of its own, with nothing added.
 */
namespace Corvel.QZB;

public class LunchboxBasicOven : LunchboxOven;
