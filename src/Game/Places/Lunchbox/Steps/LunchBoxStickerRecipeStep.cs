/*
 * Gives the sticker step a recipe type without settings of its own.
 */
using System.Xml.Linq;

namespace Corvel.QZB;

public class LunchBoxStickerRecipeStep(XElement element) : LunchBoxCustomizationRecipeStep(element);
