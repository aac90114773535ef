/*
 * Gives the thermos step its own type, with nothing added to BowlTransferRecipeStep.
 */
using System.Xml.Linq;

namespace Corvel.QZB;

public class ThermosSelectionBowlTransferRecipeStep(XElement element) : BowlTransferRecipeStep(element);
