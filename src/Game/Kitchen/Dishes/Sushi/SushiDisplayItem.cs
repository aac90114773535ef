/*
 * Gives SushiDisplay a place type of its own, with PlatePlace's behaviour.
 */
namespace Corvel;

public class SushiDisplayItem : PlatePlace;
